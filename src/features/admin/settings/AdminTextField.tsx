import styles from './AdminTextField.module.css'

interface AdminTextFieldProps {
  hint: string
  value: string
  onChange: (value: string) => void
  /** For a PIN. No password field: the browser would offer to store it in place of the admin's password. */
  isHidden?: boolean
}

export const AdminTextField = ({ hint, value, onChange, isHidden = false }: AdminTextFieldProps) => (
  <input
    className={styles.field}
    data-hidden={isHidden}
    aria-label={hint}
    placeholder={hint}
    inputMode={isHidden ? 'numeric' : 'text'}
    autoComplete="off"
    value={value}
    onChange={({ target }) => onChange(target.value)}
  />
)
