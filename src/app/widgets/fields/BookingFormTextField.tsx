import styles from './BookingFormTextField.module.css'
import { LabeledTextField, type LabeledTextFieldProps } from './LabeledTextField.tsx'

/** The text field of the booking form, quieter than that of the other forms. */
export function BookingFormTextField(props: LabeledTextFieldProps) {
  return <LabeledTextField {...props} className={styles.field} />
}
