import { useId } from 'react'
import { directionOfField } from '../../../core/tools/direction.ts'
import { textLimits } from '../../../core/tools/textLimits.ts'
import { amountField, digitField } from './digitField.ts'
import styles from './LabeledTextField.module.css'

export interface LabeledTextFieldProps {
  label: string
  /** Shown in the empty field. */
  hint: string
  value: string
  onChange: (text: string) => void
  lines?: number
  keyboard?: keyof typeof keyboards
  /** The most characters that the field takes, if that is fewer than the general limit. */
  longest?: number
  className?: string
  /** Marks the field as missing: the form can't go on without it. */
  isMissing?: boolean
}

/**
 * Read a number field with `readWholeNumber`, and a decimal one with `readNumber`: users may type Arabic digits, or
 * paste anything.
 */
const keyboards = {
  text: {},
  name: { autoComplete: 'name' },
  number: { inputMode: 'numeric' },
  decimal: { inputMode: 'decimal' },
  phone: { type: 'tel', autoComplete: 'tel' },
  account: { inputMode: 'numeric', autoComplete: 'off' },
} as const

/** A text field of the forms, with its name above it. */
export function LabeledTextField(props: LabeledTextFieldProps) {
  const { label, hint, value, onChange, lines = 1, keyboard = 'text', className = '', isMissing } = props
  const { longest = lines > 1 ? textLimits.text : textLimits.line } = props
  const id = useId()
  const shared = {
    id,
    value,
    placeholder: hint,
    dir: directionOfField(value),
    maxLength: longest,
    'aria-invalid': isMissing,
    onChange: ({ target }: { target: { value: string } }) => onChange(target.value),
  }
  const isCopied = keyboard === 'phone' || keyboard === 'account'
  const isAmount = keyboard === 'number' || keyboard === 'decimal'
  return (
    <div className={`${styles.field} ${className}`}>
      <label htmlFor={id}>{label}</label>
      {lines > 1 ? (
        <textarea {...shared} rows={lines} />
      ) : (
        <input
          {...shared}
          {...keyboards[keyboard]}
          {...(isCopied && digitField(onChange))}
          {...(isAmount && amountField(onChange))}
        />
      )}
    </div>
  )
}
