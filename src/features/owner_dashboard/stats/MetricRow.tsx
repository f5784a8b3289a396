import styles from './MetricRow.module.css'

interface MetricRowProps {
  label: string
  value: string
  color: string
}

/** One figure on a line of its own. */
export const MetricRow = ({ label, value, color }: MetricRowProps) => (
  <div className={styles.row} style={{ '--accent': color }}>
    <span className={styles.label}>{label}</span>
    <bdi className={styles.value}>{value}</bdi>
  </div>
)
