import { expect, test } from 'vitest'
import { axisPlot } from './axisPlot.ts'
import { formatAxisValue } from './formatAxisValue.ts'

const size = { width: 400, height: 220 }

test.each([
  ['nothing yet', [0, 0, 0], 1.15, ['0', '0.3', '0.5', '0.8', '1']],
  ['bookings', [3, 40, 12], 1.15, ['0', '11.5', '23', '34.5', '46']],
  ['revenue', [50_000, 0], 1.2, ['0', '15.0K', '30.0K', '45.0K', '60.0K']],
])('the labels beside the axis: %s', (_name, values, headroom, labels) => {
  const { levels, baseline } = axisPlot(size, values, 44, headroom)
  expect(levels.map(({ label }) => label)).toEqual(labels)
  expect([levels[0]?.y, levels[4]?.y]).toEqual([baseline, 20])
})

test.each([
  [1_000_000, '1.0M'],
  [2_540_000, '2.5M'],
  [999.5, '999.5'],
  [5.75, '5.8'],
])('%d is written %s', (value, text) => {
  expect(formatAxisValue(value)).toBe(text)
})
