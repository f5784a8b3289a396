import styles from './Switch.module.css'

interface SwitchProps {
  isOn: boolean
  /** Without it the switch only shows its state. */
  onChange?: (isOn: boolean) => void
  /** Without it the switch has the accent colour around it. */
  accentColor?: string
  /** Names the switch for screen readers. Only needed when there is no label around it. */
  label?: string
}

export function Switch({ isOn, onChange, accentColor, label }: SwitchProps) {
  return (
    <input
      type="checkbox"
      role="switch"
      className={styles.switch}
      style={accentColor ? { '--accent': accentColor } : undefined}
      checked={isOn}
      aria-checked={isOn}
      aria-label={label}
      disabled={!onChange}
      onChange={({ target }) => onChange?.(target.checked)}
    />
  )
}
