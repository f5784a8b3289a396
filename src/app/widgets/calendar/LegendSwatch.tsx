import styles from './LegendSwatch.module.css'

/** The colour of a kind of day, as the owner's calendar fills its days. The opacity runs from 0 to 1. */
export function LegendSwatch({ color, opacity }: { color: string; opacity: number }) {
  return <span className={styles.swatch} style={{ '--color': color, '--share': `${opacity * 100}%` }} />
}
