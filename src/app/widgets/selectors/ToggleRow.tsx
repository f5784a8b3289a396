import OnIcon from '~icons/ic/round-check-circle'
import OffIcon from '~icons/ic/round-highlight-off'
import { Switch } from './Switch.tsx'
import styles from './ToggleRow.module.css'

interface ToggleRowProps {
  label: string
  /** Names the switch for screen readers where the label tells its state: "fixed, off" would say the opposite. */
  name?: string
  isOn: boolean
  /** Without it the row only shows its state. */
  onChange?: (isOn: boolean) => void
}

/** A row with a switch, for something that a listing has or has not. */
export function ToggleRow({ label, name, isOn, onChange }: ToggleRowProps) {
  const Icon = isOn ? OnIcon : OffIcon
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch is its control
    <label className={styles.row} data-on={isOn}>
      <Icon width={20} height={20} />
      <span className={styles.label}>{label}</span>
      <Switch isOn={isOn} onChange={onChange} accentColor="var(--success)" label={name} />
    </label>
  )
}
