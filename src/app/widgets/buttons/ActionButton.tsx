import styles from './buttons.module.css'
import { FilledButton, type FilledButtonProps } from './FilledButton.tsx'

/** A button for a decision on a card or in a dialog. Two in one row take half of it each. */
export const ActionButton = (props: FilledButtonProps) => (
  <FilledButton {...props} className={styles.action} ring={{ size: 18, stroke: 2 }} />
)
