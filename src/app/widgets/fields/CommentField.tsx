import styles from './CommentField.module.css'
import { LabeledTextField, type LabeledTextFieldProps } from './LabeledTextField.tsx'

/** The field for a guest's comment on a house. */
export function CommentField(props: Pick<LabeledTextFieldProps, 'hint' | 'value' | 'onChange'>) {
  return <LabeledTextField {...props} label="تعليق" lines={3} className={styles.field} />
}
