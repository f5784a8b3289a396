import FamilyIcon from '~icons/ic/round-family-restroom'
import TeensIcon from '~icons/ic/round-groups'
import EveryoneIcon from '~icons/ic/round-public'
import styles from './GuestTypes.module.css'

const guestTypes = [
  { value: 'families', label: 'عائلات', icon: FamilyIcon },
  { value: 'teens', label: 'شباب', icon: TeensIcon },
  { value: 'everyone', label: 'الجميع', icon: EveryoneIcon },
]

/** Chips for the kind of guests for whom a rental is. */
export const GuestTypes = ({ chosen, onChoose }: { chosen: string; onChoose: (type: string) => void }) => (
  <div className={styles.guests} role="radiogroup" aria-label="نوع العملاء">
    {guestTypes.map(({ value, label, icon: Icon }) => (
      // biome-ignore lint/a11y/useSemanticElements: the whole chip is the button
      <button
        key={value}
        type="button"
        role="radio"
        className={styles.guest}
        aria-checked={value === chosen}
        onClick={() => onChoose(value)}
      >
        <Icon width={22} height={22} />
        {label}
      </button>
    ))}
  </div>
)
