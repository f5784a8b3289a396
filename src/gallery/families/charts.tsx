import { useState } from 'react'
import { BarChartPainter } from '../../app/widgets/charts/BarChartPainter.tsx'
import { LineChartPainter } from '../../app/widgets/charts/LineChartPainter.tsx'
import { SparklinePainter } from '../../app/widgets/charts/SparklinePainter.tsx'
import { Example } from '../Example.tsx'

export const title = 'Charts'

const bookings = [3, 8, 12, 9, 18, 26, 40, 38, 21, 14, 6, 10]
const revenue = [0, 12_000, 18_500, 9000, 0, 31_000, 50_000, 47_500, 22_000, 8000, 950, 4000]
const nothing = bookings.map(() => 0)

export default function Charts() {
  const [progress, setProgress] = useState(100)
  return (
    <>
      <Example name="progress of the charts">
        <input
          type="range"
          aria-label="progress"
          value={progress}
          onChange={({ target }) => setProgress(target.valueAsNumber)}
        />
      </Example>
      <Example name="LineChartPainter: a year, nothing yet">
        <div style={{ height: 220 }}>
          <LineChartPainter values={bookings} seriesColor="var(--secondary)" progress={progress / 100} />
        </div>
        <div style={{ height: 220 }}>
          <LineChartPainter values={nothing} seriesColor="var(--secondary)" progress={progress / 100} />
        </div>
      </Example>
      <Example name="BarChartPainter: a year, half a year">
        <div style={{ height: 220 }}>
          <BarChartPainter values={revenue} seriesColor="var(--success)" progress={progress / 100} />
        </div>
        <div style={{ height: 220 }}>
          <BarChartPainter values={revenue.slice(0, 6)} seriesColor="var(--success)" progress={progress / 100} />
        </div>
      </Example>
      <Example name="SparklinePainter: with its best month, nothing yet">
        <div style={{ height: 140 }}>
          <SparklinePainter values={revenue} lineColor="var(--success)" highlightIndex={6} />
        </div>
        <div style={{ height: 140 }}>
          <SparklinePainter values={nothing} lineColor="var(--success)" />
        </div>
      </Example>
    </>
  )
}
