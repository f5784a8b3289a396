import styles from './CommentField.module.css'
import { LabeledTextField, type LabeledTextFieldProps } from './LabeledTextField.tsx'

/** What a guest has to say about a house. */
export function CommentField(props: Pick<LabeledTextFieldProps, 'hint' | 'value' | 'onChange'>) {
  return <LabeledTextField {...props} label="تعليق" lines={3} className={styles.field} />
}
