import styles from './CalendarLegendItem.module.css'

/** An entry of a calendar's legend: a colour, and what it means. */
export function CalendarLegendItem({ color, label }: { color: string; label: string }) {
  return (
    <span className={styles.item}>
      <span className={styles.swatch} style={{ background: color }} />
      {label}
    </span>
  )
}
