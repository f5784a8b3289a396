import ArrowIcon from '~icons/ic/round-keyboard-arrow-down'
import type { Icon } from '../../Icon.ts'
import styles from './SelectorField.module.css'

interface SelectorFieldProps {
  label: string
  /** "الكل" means that nothing is chosen. */
  value: string
  icon: Icon
  accentColor: string
  onTap: () => void
}

/** Shows a choice. A tap opens the list in which it is made. */
export function SelectorField({ label, value, icon: Icon, accentColor, onTap }: SelectorFieldProps) {
  const isChosen = value !== 'الكل'
  return (
    <button
      type="button"
      className={styles.field}
      data-chosen={isChosen}
      style={{ '--accent': accentColor }}
      onClick={onTap}
    >
      <Icon width={18} height={18} className={styles.icon} />
      <span className={styles.texts}>
        <span className={styles.label}>{label}</span>
        <span className={styles.value}>{isChosen ? value : `اختر ${label}`}</span>
      </span>
      <ArrowIcon width={20} height={20} className={styles.arrow} />
    </button>
  )
}
