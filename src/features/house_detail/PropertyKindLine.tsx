import HouseIcon from '~icons/ic/round-house'
import LandIcon from '~icons/ic/round-terrain'
import { labelFor, listingOptions } from '../../core/listingOptions.ts'
import type { House } from '../../core/records/House.ts'
import styles from './PropertyKindLine.module.css'

/** The kind of building or plot that is for sale. */
export function PropertyKindLine({ house }: { house: House }) {
  const isLand = house.listingType === 'land'
  const kind = isLand ? house.landType : house.propertyTypeSell
  if (house.listingType === 'rent' || !kind) return null
  const Icon = isLand ? LandIcon : HouseIcon
  const { landType, propertyType } = listingOptions
  return (
    <p className={styles.line} style={{ color: isLand ? '#8D6E63' : '#9C27B0' }}>
      <Icon width={14} height={14} />
      {labelFor(kind, {}, isLand ? landType : propertyType)}
    </p>
  )
}
