import press from '../../theme/press.module.css'
import styles from './buttons.module.css'

interface ConfirmActionButtonProps {
  label: string
  color: string
  onTap: () => void
}

/** The yes of a dialog about money. */
export function ConfirmActionButton({ label, color, onTap }: ConfirmActionButtonProps) {
  return (
    <button
      type="button"
      className={`${styles.confirm} ${press.pressable}`}
      style={{ '--accent': color }}
      onClick={onTap}
    >
      <span>{label}</span>
    </button>
  )
}
