import type { ComponentType, SVGProps } from 'react'
import styles from './ReliabilityPanel.module.css'

export interface Factor {
  readonly label: string
  readonly color: string
  readonly icon: ComponentType<SVGProps<SVGSVGElement>>
  readonly value: string
  /** How much it counts in the score, in percent. */
  readonly weight: number
  /** The good part, which the bar shows. At 1 the bar is full. */
  readonly reached: number
  /** True if `value` counts what went wrong, such as cancelled stays. */
  readonly countsFailures?: boolean
}

/** One line of the panel: what is counted, how far the user got, and the count. */
export function ReliabilityFactorRow({ factor }: { factor: Factor }) {
  const { label, color, icon: Icon, value, weight, reached, countsFailures } = factor
  const filled = Math.min(Math.max(reached, 0), 1) * 100
  const look = { '--accent': color, '--fill': countsFailures ? 'var(--error)' : color }
  return (
    <div className={styles.factor} style={look}>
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
        {value}
      </span>
    </div>
  )
}
