import type { AxisPlot } from './axisPlot.ts'
import styles from './Chart.module.css'
import { chartMonthNames } from './chartMonthNames.ts'

interface AxesProps {
  plot: AxisPlot
  /** The middle of each month, from left to right. */
  months: readonly number[]
}

/** The levels of a chart with their values, and the months below. With many months only every other one is named. */
export function Axes({ plot, months }: AxesProps) {
  const { left, width, baseline, levels } = plot
  return (
    <>
      {levels.map(({ y, label }) => (
        <g key={y}>
          <line className={styles.level} x1={left} x2={left + width} y1={y} y2={y} />
          <text className={styles.value} x={left - 6} y={y} textAnchor="end" dominantBaseline="central">
            {label}
          </text>
        </g>
      ))}
      {months.map((x, month) =>
        months.length >= 7 && month % 2 === 1 ? null : (
          <text key={x} className={styles.month} x={x} y={baseline + 8} textAnchor="middle" dominantBaseline="hanging">
            {chartMonthNames[month]}
          </text>
        ),
      )}
    </>
  )
}
