import { useId } from 'react'
import styles from './NumberField.module.css'

interface NumberFieldProps {
  label: string
  hint: string
  /** Behind the number. */
  unit?: string
  value: string
  onChange: (value: string) => void
}

/** A number in a dialog. Arabic digits may be typed: it is read with `readWholeNumber`. */
export function NumberField({ label, hint, unit, value, onChange }: NumberFieldProps) {
  const id = useId()
  return (
    <div className={styles.field}>
      <label htmlFor={id}>{label}</label>
      <input
        id={id}
        inputMode="numeric"
        autoComplete="off"
        placeholder={hint}
        value={value}
        onChange={({ target }) => onChange(target.value)}
      />
      {unit && <span>{unit}</span>}
    </div>
  )
}
