import OffIcon from '~icons/ic/outline-circle'
import OnIcon from '~icons/ic/round-check-circle'
import styles from './AdvancedChip.module.css'

interface AdvancedToggleChipProps {
  label: string
  color: string
  isOn: boolean
  onChange: (isOn: boolean) => void
}

export function AdvancedToggleChip({ label, color, isOn, onChange }: AdvancedToggleChipProps) {
  const Icon = isOn ? OnIcon : OffIcon
  return (
    <button
      type="button"
      className={styles.toggle}
      aria-pressed={isOn}
      style={{ '--accent': color }}
      onClick={() => onChange(!isOn)}
    >
      <Icon width={16} height={16} />
      {label}
    </button>
  )
}
