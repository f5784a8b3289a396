import styles from './buttons.module.css'
import { FilledButton, type FilledButtonProps } from './FilledButton.tsx'

/** A decision on a card or in a dialog. Two that share a row are each given half of it. */
export const ActionButton = (props: FilledButtonProps) => (
  <FilledButton {...props} className={styles.action} ring={{ size: 18, stroke: 2 }} />
)
