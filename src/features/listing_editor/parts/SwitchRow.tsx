import { Switch } from '../../../app/widgets/selectors/Switch.tsx'
import styles from './SwitchRow.module.css'

interface SwitchRowProps {
  label: string
  isOn: boolean
  onChange: (isOn: boolean) => void
}

export const SwitchRow = ({ label, isOn, onChange }: SwitchRowProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the switch is its control
  <label className={styles.row}>
    <span>{label}</span>
    <Switch isOn={isOn} onChange={onChange} />
  </label>
)
