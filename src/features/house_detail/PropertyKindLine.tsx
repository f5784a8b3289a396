import HouseIcon from '~icons/ic/round-house'
import LandIcon from '~icons/ic/round-terrain'
import type { House } from '../../core/houses/House.ts'
import { labelFor, listingOptions } from '../../core/houses/listingOptions.ts'
import { landColor, saleColor } from './houseColors.ts'
import styles from './PropertyKindLine.module.css'

/** The kind of building or plot that is for sale. */
export function PropertyKindLine({ house }: { house: House }) {
  const isLand = house.listingType === 'land'
  const kind = isLand ? house.landType : house.propertyTypeSell
  if (house.listingType === 'rent' || !kind) return null
  const Icon = isLand ? LandIcon : HouseIcon
  const { landType, propertyType } = listingOptions
  return (
    <p className={styles.line} style={{ '--accent': isLand ? landColor : saleColor }}>
      <Icon width={14} height={14} />
      {labelFor(kind, {}, isLand ? landType : propertyType)}
    </p>
  )
}
