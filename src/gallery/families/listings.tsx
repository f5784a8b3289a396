/*
 * Shows one listing row widget three times, with two sample houses and a different position and
 * status each time. The houses are built once, when the module loads.
 */
import { PublicListingRow } from '../../app/widgets/cards/PublicListingRow.tsx'
import { House } from '../../core/houses/House.ts'
import { Example } from '../Example.tsx'

export const title = 'listings'

const house = House.fromJson({
  title: 'شقة بإطلالة على البحر',
  wilaya: 'وهران',
  price: 7500,
  rooms: 3,
  baths: 1,
  views: 12,
})
/**
 * The spread comes after parsing, so these values skip House.fromJson and must already have the
 * form of the house's own fields. What is not overridden here stays as in the flat.
 */
const villa = {
  ...house,
  title: 'فيلا كبيرة بمسبح وحديقة وإطلالة على الجبال قرب مدينة سيدي بلعباس القديمة',
  wilaya: 'سيدي بلعباس',
  featured: true,
  price: 48_500_000,
}

export default function Listings() {
  return (
    <Example name="PublicListingRow">
      <PublicListingRow house={house} position={0} status="available" onTap={() => {}} />
      <PublicListingRow house={villa} position={1} status="booked" onTap={() => {}} />
      <PublicListingRow house={house} position={98} status="hidden" onTap={() => {}} />
    </Example>
  )
}
