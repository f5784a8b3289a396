import { useId } from 'react'
import { Axes } from './Axes.tsx'
import { axisPlot, topMargin } from './axisPlot.ts'
import { Chart } from './Chart.tsx'
import type { MonthlyChartProps } from './MonthlyChartProps.ts'
import { areaBelow, smoothLine } from './smoothLine.ts'

/** A number that changes from month to month, as a line that appears point by point. */
export function LineChartPainter({ values, seriesColor, progress = 1 }: MonthlyChartProps) {
  const fill = useId()
  return (
    <Chart values={values}>
      {(size) => {
        const plot = axisPlot(size, values, 44, 1.15)
        if (plot.width <= 0 || plot.height <= 0) return null
        const points = values.map((value, index) => ({
          x: plot.left + (plot.width * index) / Math.max(1, values.length - 1),
          y: plot.baseline - (Math.min(plot.maximum, Math.max(0, value)) / plot.maximum) * plot.height,
        }))
        const visible = points.slice(0, Math.ceil(points.length * progress))
        return (
          <>
            <Axes plot={plot} months={points.map(({ x }) => x)} />
            {visible.length > 1 && (
              <g fill="none" stroke={seriesColor} strokeLinecap="round" strokeLinejoin="round">
                <linearGradient id={fill} gradientUnits="userSpaceOnUse" x2={0} y1={topMargin} y2={plot.baseline}>
                  <stop stopColor={seriesColor} stopOpacity={0.22} />
                  <stop offset={0.6} stopColor={seriesColor} stopOpacity={0.06} />
                  <stop offset={1} stopColor={seriesColor} stopOpacity={0} />
                </linearGradient>
                <path d={areaBelow(visible, plot.baseline)} fill={`url(#${fill})`} stroke="none" />
                <path d={smoothLine(visible)} strokeWidth={8} strokeOpacity={0.15} />
                <path d={smoothLine(visible)} strokeWidth={2.5} />
              </g>
            )}
            {visible.length > 1 &&
              visible.map(({ x, y }) => (
                <g key={x} fill={seriesColor}>
                  <circle cx={x} cy={y} r={6} fillOpacity={0.15} />
                  <circle cx={x} cy={y} r={3} stroke="var(--surface)" />
                </g>
              ))}
          </>
        )
      }}
    </Chart>
  )
}
