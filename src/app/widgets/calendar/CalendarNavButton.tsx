import type { Icon } from '../../Icon.ts'
import styles from './CalendarNavButton.module.css'

interface CalendarNavButtonProps {
  icon: Icon
  /** Read out by screen readers. */
  label: string
  /** Without it the button has the accent colour around it. */
  color?: string
  onTap: () => void
}

/** A button to another month or year. */
export function CalendarNavButton({ icon: Icon, label, color, onTap }: CalendarNavButtonProps) {
  const look = color === undefined ? undefined : { '--accent': color }
  return (
    <button type="button" className={styles.button} style={look} aria-label={label} onClick={onTap}>
      <Icon width={20} height={20} />
    </button>
  )
}
