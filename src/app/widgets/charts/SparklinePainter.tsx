import { useId } from 'react'
import { Chart } from './Chart.tsx'
import { areaBelow, smoothLine } from './smoothLine.ts'

interface SparklinePainterProps {
  values: readonly number[]
  lineColor: string
  /** The index of the point to mark. An index without a point marks none. */
  highlightIndex?: number
}

const margin = 5

/** A small chart without axes, which shows how a number has moved. */
export function SparklinePainter({ values, lineColor, highlightIndex }: SparklinePainterProps) {
  const fill = useId()
  return (
    <Chart values={values}>
      {({ width, height }) => {
        const top = Math.max(1, ...values)
        const step = width / Math.min(100, Math.max(1, values.length - 1))
        const points = values.map((value, index) => ({
          x: step * index,
          y: Math.min(height - margin, height - margin - (value / top) * (height - 2 * margin)),
        }))
        return (
          <>
            <linearGradient id={fill} gradientUnits="userSpaceOnUse" x2={0} y2={height}>
              <stop stopColor={lineColor} stopOpacity={0.15} />
              <stop offset={1} stopColor={lineColor} stopOpacity={0.02} />
            </linearGradient>
            <path d={areaBelow(points, height)} fill={`url(#${fill})`} />
            <path d={smoothLine(points)} fill="none" stroke={lineColor} strokeWidth={2} strokeLinecap="round" />
            {points.map(({ x, y }, index) =>
              index === highlightIndex ? (
                <circle key={x} cx={x} cy={y} r={3} fill="var(--text-primary)" stroke="var(--gold)" strokeWidth={2} />
              ) : (
                <circle key={x} cx={x} cy={y} r={2} fill={lineColor} />
              ),
            )}
          </>
        )
      }}
    </Chart>
  )
}
