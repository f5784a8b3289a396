import type { Size } from '../../useSize.ts'
import { formatAxisValue } from './formatAxisValue.ts'

/** Where an axis chart draws: the space between its margins, and what its heights mean. */
export interface AxisPlot {
  readonly left: number
  readonly width: number
  readonly height: number
  readonly baseline: number
  /** The value at the upper edge. */
  readonly maximum: number
  readonly levels: readonly { y: number; label: string }[]
}

export const topMargin = 20
const rightMargin = 12
const bottomMargin = 36

/** The scale ends above the largest value by the factor `headroom`. */
export function axisPlot({ width, height }: Size, values: readonly number[], left: number, headroom: number): AxisPlot {
  const plotHeight = height - topMargin - bottomMargin
  const baseline = plotHeight + topMargin
  // Without the rounding 1.15 times 40 may be a hair beside 46, and would be written "46.0".
  const maximum = Number((Math.max(...values) * headroom).toPrecision(12)) || 1
  const levels = [0, 1, 2, 3, 4].map((level) => ({
    y: baseline - (level / 4) * plotHeight,
    label: formatAxisValue((maximum * level) / 4),
  }))
  return { left, width: width - left - rightMargin, height: plotHeight, baseline, maximum, levels }
}
