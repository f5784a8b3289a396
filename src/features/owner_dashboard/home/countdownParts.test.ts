import { expect, test } from 'vitest'
import { countdownParts } from './countdownParts.ts'

const hour = 3_600_000

test.each([
  [26 * hour + 3 * 60_000 + 4000, [1, 2, 3, 4]],
  [45 * 24 * hour + 999, [45, 0, 0, 0]],
  [59_999, [0, 0, 0, 59]],
])('%d milliseconds are counted down as %j', (timeLeft, values) => {
  expect(countdownParts(timeLeft).map(({ value }) => value)).toEqual(values)
})
