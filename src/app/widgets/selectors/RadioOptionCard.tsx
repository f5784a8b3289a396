import type { ReactNode } from 'react'
import CheckedIcon from '~icons/ic/round-radio-button-checked'
import EmptyIcon from '~icons/ic/round-radio-button-unchecked'
import type { Icon } from '../../Icon.ts'
import look from '../../theme/look.module.css'
import styles from './RadioOptionCard.module.css'

interface RadioOptionCardProps {
  value: string
  /** The chosen value of the whole group. */
  groupValue: string
  label: ReactNode
  icon: Icon
  accentColor: string
  onSelected: (value: string) => void
}

/** A card for one of several options, of which only one can be chosen. */
export function RadioOptionCard({
  value,
  groupValue,
  label,
  icon: Icon,
  accentColor,
  onSelected,
}: RadioOptionCardProps) {
  const isSelected = value === groupValue
  const Mark = isSelected ? CheckedIcon : EmptyIcon
  return (
    <label className={styles.card} style={{ '--accent': accentColor }}>
      <input type="radio" checked={isSelected} onChange={() => onSelected(value)} />
      <span className={styles.badge}>
        <Icon width={16} height={16} />
      </span>
      <span className={isSelected ? `${styles.label} ${look.inked}` : styles.label}>{label}</span>
      <Mark width={18} height={18} />
    </label>
  )
}
