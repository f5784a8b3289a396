import type { ReactNode } from 'react'
import { type Size, useSize } from '../../useSize.ts'
import styles from './Chart.module.css'
import { chartMonthNames } from './chartMonthNames.ts'

interface ChartProps {
  values: readonly number[]
  /** Called with the size of the box that the chart fills. */
  children: (size: Size) => ReactNode
}

/**
 * An SVG as large as the box around it, so that it is sharp on every screen and changes with the theme. Screen readers
 * read out its values.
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
