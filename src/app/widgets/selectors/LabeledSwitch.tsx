import styles from './LabeledSwitch.module.css'
import { Switch } from './Switch.tsx'

interface LabeledSwitchProps {
  label: string
  value: boolean
  /** Without it the switch only shows its value. */
  onChange?: (value: boolean) => void
  color?: string
}

/** A switch with its label, no wider than both. */
export function LabeledSwitch({ label, value, onChange, color }: LabeledSwitchProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch is one
    <label className={styles.pair}>
      {label}
      <Switch isOn={value} onChange={onChange} accentColor={color} />
    </label>
  )
}
