import { useId } from 'react'
import { Axes } from './Axes.tsx'
import { axisPlot } from './axisPlot.ts'
import styles from './Chart.module.css'
import { Chart } from './Chart.tsx'
import { formatAxisValue } from './formatAxisValue.ts'
import type { MonthlyChartProps } from './MonthlyChartProps.ts'

/** A sum for each month, as bars that grow. */
export function BarChartPainter({ values, seriesColor, progress = 1 }: MonthlyChartProps) {
  const fill = useId()
  return (
    <Chart values={values}>
      {(size) => {
        const plot = axisPlot(size, values, 50, 1.2)
        if (plot.width <= 0 || plot.height <= 0) return null
        const slot = plot.width / values.length
        const width = Math.min(28, Math.max(8, 0.55 * slot))
        const bars = values.map((value, index) => ({
          value,
          middle: plot.left + slot * (index + 0.5),
          height: (value / plot.maximum) * plot.height * progress,
        }))
        return (
          <>
            <Axes plot={plot} months={bars.map(({ middle }) => middle)} />
            <linearGradient id={fill} x2={0} y2={1}>
              <stop stopColor={seriesColor} />
              <stop offset={0.5} stopColor={seriesColor} stopOpacity={0.7} />
              <stop offset={1} stopColor={seriesColor} stopOpacity={0.4} />
            </linearGradient>
            {bars.map(({ value, middle, height }) => {
              const left = middle - width / 2
              const top = plot.baseline - height
              if (height < 1) {
                const floor = `M${left} ${plot.baseline}h${width}`
                return <path key={middle} d={floor} stroke={seriesColor} strokeOpacity={0.15} />
              }
              return (
                <g key={middle} fill={seriesColor}>
                  <path d={barPath(left - 3, top - 3, width + 6, height + 3, 8)} fillOpacity={0.08} />
                  <path d={barPath(left, top, width, height, 6)} fill={`url(#${fill})`} />
                  <path
                    d={barPath(left, top, width, Math.min(height, 4), 6)}
                    fill="var(--text-primary)"
                    fillOpacity={0.15}
                  />
                  {progress > 0.5 && (
                    <text
                      className={styles.barValue}
                      x={middle}
                      y={top - 6}
                      textAnchor="middle"
                      style={{ fontSize: `min(0.5625rem, ${0.4 * slot}px)` }}
                    >
                      {formatAxisValue(value)}
                    </text>
                  )}
                </g>
              )
            })}
          </>
        )
      }}
    </Chart>
  )
}

/** A rectangle whose upper corners are round. */
function barPath(left: number, top: number, width: number, height: number, corner: number): string {
  const radius = Math.min(corner, height, width / 2)
  const arc = (x: number, y: number) => `a${radius} ${radius} 0 0 1 ${x} ${y}`
  const side = height - radius
  return `M${left} ${top + height}v${-side}${arc(radius, -radius)}h${width - 2 * radius}${arc(radius, radius)}v${side}Z`
}
