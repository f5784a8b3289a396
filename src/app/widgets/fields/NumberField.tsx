import { useId } from 'react'
import { amountField } from './digitField.ts'
import styles from './NumberField.module.css'

interface NumberFieldProps {
  label: string
  hint: string
  /** Shown after the number. */
  unit?: string
  value: string
  onChange: (value: string) => void
}

/** A field for a number in a dialog. Read it with `readWholeNumber`, since users may type Arabic digits. */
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
        // The next digits replace the number. Otherwise a tap beside it would put the cursor before it, unseen.
        onClick={({ currentTarget }) => currentTarget.select()}
        {...amountField(onChange)}
      />
      {unit && <span>{unit}</span>}
    </div>
  )
}
