import styles from './Dropdown.module.css'

export interface DropdownProps {
  label: string
  /** A value that is not among the options counts as none. */
  value: string
  options: readonly string[]
  onChange: (option: string) => void
}

interface Look {
  className?: string
  placeholder?: string
  textOf?: (option: string) => string
}

/** The browser's own menu, in the colours of the app where it allows that. */
export function Dropdown(props: DropdownProps & Look) {
  const { label, value, options, onChange, className = '', placeholder = '', textOf = String } = props
  const shown = options.includes(value) ? value : ''
  return (
    <label className={`${styles.dropdown} ${className}`}>
      <span className={styles.label}>{label}</span>
      <select value={shown} data-empty={shown === ''} onChange={({ target }) => onChange(target.value)}>
        {shown === '' && (
          <option value="" disabled hidden>
            {placeholder}
          </option>
        )}
        {options.map((option) => (
          <option key={option} value={option}>
            {textOf(option)}
          </option>
        ))}
      </select>
    </label>
  )
}
