import styles from './ColourSwatchDot.module.css'

/** One of the colours of a theme that can be chosen. */
export const ColourSwatchDot = ({ color }: { color: string }) => (
  <span className={styles.dot} style={{ background: color }} />
)
