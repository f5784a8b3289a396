import styles from './Switch.module.css'

interface SwitchProps {
  isOn: boolean
  /** Without it the switch only shows how it stands. */
  onChange?: (isOn: boolean) => void
  /** Without it the colour of what stands around the switch. */
  accentColor?: string
  /** Names it to a screen reader where no label stands around it. */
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
