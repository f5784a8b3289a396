import styles from './buttons.module.css'
import { FilledButton, type FilledButtonProps } from './FilledButton.tsx'

/** What a page is for: as wide as it, and high. */
export const PrimaryActionButton = (props: FilledButtonProps) => (
  <FilledButton {...props} className={styles.primary} ring={{ size: 22, stroke: 2.5 }} />
)
