import type { ReactNode } from 'react'
import { type Size, useSize } from '../../useSize.ts'
import styles from './Chart.module.css'
import { chartMonthNames } from './chartMonthNames.ts'

interface ChartProps {
  values: readonly number[]
  /** Draws to the measures of the box that the chart fills. */
  children: (size: Size) => ReactNode
}

/**
 * Vector graphics as large as the box around them, so that they are sharp on every screen and change with the theme. To
 * a screen reader it is the row of its values.
 */
export function Chart({ values, children }: ChartProps) {
  const [ref, size] = useSize()
  const spoken = values.map((value, month) => `${chartMonthNames[month] ?? ''} ${value}`).join('، ')
  return (
    <svg ref={ref} className={styles.chart} role="img" aria-label={spoken}>
      {size && size.width > 0 && size.height > 0 && values.length > 0 && children(size)}
    </svg>
  )
}
