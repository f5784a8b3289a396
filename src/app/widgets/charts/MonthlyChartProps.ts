export interface MonthlyChartProps {
  /** One for each month, January first. */
  values: readonly number[]
  seriesColor: string
  /** How much of the chart has appeared, from 0 to 1. */
  progress?: number
}
