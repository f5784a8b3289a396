import styles from './buttons.module.css'
import { FilledButton, type FilledButtonProps } from './FilledButton.tsx'

/** The main button of a page: high, and as wide as the page. */
export const PrimaryActionButton = (props: FilledButtonProps) => (
  <FilledButton {...props} className={styles.primary} ring={{ size: 22, stroke: 2.5 }} />
)
