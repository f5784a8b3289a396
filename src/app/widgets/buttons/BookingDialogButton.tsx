import { ProgressRing } from '../ProgressRing.tsx'
import styles from './buttons.module.css'

interface BookingDialogButtonProps {
  label: string
  /** `var(--text-muted)` makes the quiet button, for the answer that changes nothing. */
  color: string
  isLoading?: boolean
  onTap?: () => void
}

/** One of two answers in a dialog about a booking or a message. */
export function BookingDialogButton({ label, color, isLoading = false, onTap }: BookingDialogButtonProps) {
  return (
    <button
      type="button"
      className={styles.answer}
      data-quiet={color === 'var(--text-muted)'}
      style={{ '--accent': color }}
      disabled={isLoading || !onTap}
      aria-busy={isLoading}
      onClick={onTap}
    >
      {isLoading ? <ProgressRing size={18} /> : label}
    </button>
  )
}
