import type { Icon } from '../../../app/Icon.ts'
import styles from './HubCountChip.module.css'

interface HubCountChipProps {
  count: string
  label: string
  color: string
  icon: Icon
}

export const HubCountChip = ({ count, label, color, icon: ChipIcon }: HubCountChipProps) => (
  <div className={styles.chip} style={{ '--accent': color }}>
    <span className={styles.icon}>
      <ChipIcon width={16} height={16} />
    </span>
    <strong>{count}</strong>
    <span className={styles.label}>{label}</span>
  </div>
)
