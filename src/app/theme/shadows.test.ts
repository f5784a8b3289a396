import { expect, test } from 'vitest'
import { glowShadow } from './shadows.ts'

test.each([
  [undefined, '0 0 10px color-mix(in srgb, red 18%, transparent)'],
  [0.3, '0 0 10px color-mix(in srgb, red 9%, transparent)'],
])('the glow of intensity %s', (intensity, shadow) => {
  expect(glowShadow('red', 20, intensity)).toBe(shadow)
})
