import styles from './CalendarLegendItem.module.css'

/** Says what a colour of a calendar means. */
export function CalendarLegendItem({ color, label }: { color: string; label: string }) {
  return (
    <span className={styles.item}>
      <span className={styles.swatch} style={{ background: color }} />
      {label}
    </span>
  )
}
