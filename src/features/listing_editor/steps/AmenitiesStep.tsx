import ChecklistIcon from '~icons/ic/round-checklist'
import { newHouseAmenityIcons } from '../../../app/newHouseAmenityIcons.ts'
import { newHouseAmenities } from '../../../core/houses/amenities.ts'
import { counted } from '../../../core/tools/counted.ts'
import { toggled } from '../parts/CheckTiles.tsx'
import styles from './AmenitiesStep.module.css'
import type { StepProps } from './StepProps.ts'

/** The step for the amenities of a house for rent. */
export const AmenitiesStep = ({ draft: { amenities }, change }: StepProps) => (
  <section style={{ '--accent': 'var(--secondary)' }}>
    <header className={styles.header}>
      <ChecklistIcon width={22} height={22} />
      <h3>اختر المرافق</h3>
      <span className={styles.count}>{counted(amenities.size, 'مرفق')}</span>
    </header>
    <div className={styles.grid}>
      {newHouseAmenities.map((amenity) => {
        const Icon = newHouseAmenityIcons[amenity]
        return (
          <button
            key={amenity}
            type="button"
            className={styles.amenity}
            aria-pressed={amenities.has(amenity)}
            onClick={() => change((draft) => ({ amenities: toggled(draft.amenities, amenity) }))}
          >
            <span className={styles.icon}>
              <Icon width={20} height={20} />
            </span>
            {amenity}
          </button>
        )
      })}
    </div>
  </section>
)
