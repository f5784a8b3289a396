import type { ComponentType, SVGProps } from 'react'
import styles from './ReliabilityPanel.module.css'

export interface Factor {
  readonly label: string
  readonly color: string
  readonly icon: ComponentType<SVGProps<SVGSVGElement>>
  /** Missing while there is nothing to count, as for a user who has never been a guest. */
  readonly value: string | undefined
  /** How much it counts in the score, in percent. */
  readonly weight: number
  /** The good part, which the bar shows. At 1 the bar is full. */
  readonly reached: number
}

/** One line of the panel: the name of the factor, its bar, and the count. */
export function ReliabilityFactorRow({ factor }: { factor: Factor }) {
  const { label, color, icon: Icon, value, weight, reached } = factor
  const filled = value === undefined ? 0 : Math.min(Math.max(reached, 0), 1) * 100
  return (
    <div className={styles.factor} style={{ '--accent': color }}>
      <Icon width={14} height={14} />
      <span className={styles.label}>
        {label}
        <small className={styles.weight}>
          الوزن: <bdi>{weight}%</bdi>
        </small>
      </span>
      <span className={styles.track}>
        <span style={{ width: `${filled}%` }} />
      </span>
      <span className={styles.value} dir="ltr">
        {value ?? '—'}
      </span>
    </div>
  )
}
