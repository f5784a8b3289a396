import type { Size } from '../../useSize.ts'
import { formatAxisValue } from './formatAxisValue.ts'

/** The area in which a chart with axes draws, and the scale of its heights. */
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

/** `headroom` is the factor by which the scale goes beyond the largest value. */
export function axisPlot({ width, height }: Size, values: readonly number[], left: number, headroom: number): AxisPlot {
  const plotHeight = height - topMargin - bottomMargin
  const baseline = plotHeight + topMargin
  // Without the rounding 1.15 times 40 might not be exactly 46, and would be written "46.0".
  const maximum = Number((Math.max(...values) * headroom).toPrecision(12)) || 1
  const levels = [0, 1, 2, 3, 4].map((level) => ({
    y: baseline - (level / 4) * plotHeight,
    label: formatAxisValue((maximum * level) / 4),
  }))
  return { left, width: width - left - rightMargin, height: plotHeight, baseline, maximum, levels }
}
