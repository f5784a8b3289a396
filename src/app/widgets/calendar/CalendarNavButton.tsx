import type { Icon } from '../../Icon.ts'
import styles from './CalendarNavButton.module.css'

interface CalendarNavButtonProps {
  icon: Icon
  /** What a screen reader says. */
  label: string
  /** The accent colour around it, where none is given. */
  color?: string
  onTap: () => void
}

/** Leads to another month or year. */
export function CalendarNavButton({ icon: Icon, label, color, onTap }: CalendarNavButtonProps) {
  const look = color === undefined ? undefined : { '--accent': color }
  return (
    <button type="button" className={styles.button} style={look} aria-label={label} onClick={onTap}>
      <Icon width={20} height={20} />
    </button>
  )
}
