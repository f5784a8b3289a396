import styles from './GradientDivider.module.css'

/** A line that fades towards both ends, above a section in the same colour. */
export const GradientDivider = ({ color }: { color: string }) => (
  <hr className={styles.divider} style={{ '--accent': color }} />
)
