import { expect, test } from 'vitest'
import { amenityNames } from './amenityNames.ts'

test.each([
  ['واي فاي', 'wifi'],
  ['WiFi', 'واي فاي'],
  ['WiFi', 'wifi'],
  ['school', 'مدرسة'],
  ['ماء ساخن', 'ماء ساخن'],
])('%s is also found as %s', (stored, name) => {
  expect(amenityNames(stored)).toContain(name)
})
