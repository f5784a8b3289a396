import styles from './AmenityChips.module.css'
import { amenityIcon } from './amenityIcon.ts'

export const AmenityChips = ({ amenities }: { amenities: readonly string[] }) => (
  <ul className={styles.chips}>
    {[...new Set(amenities)].map((amenity) => (
      <AmenityChip key={amenity} amenity={amenity} />
    ))}
  </ul>
)

function AmenityChip({ amenity }: { amenity: string }) {
  const Icon = amenityIcon(amenity)
  return (
    <li className={styles.chip}>
      <Icon width={16} height={16} />
      {amenity}
    </li>
  )
}
