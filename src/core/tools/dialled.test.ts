import { expect, test } from 'vitest'
import { dialled } from './dialled.ts'

test.each([
  ['0550123478', '0550123478'],
  ['٠٥٥٠ ١٢ ٣٤ ٧٨', '0550123478'],
  ['+213 (0) 550-12.34.78', '+213550123478'],
  ['هاتف: (021) 63 45 12', '021634512'],
  ['0550 12 34 78 / 0661204587', '0550123478'],
  ['0550123478 0661204587', undefined],
  ['لا يوجد', undefined],
])('%s is dialled as %s', (written, number) => {
  expect(dialled(written)).toBe(number)
})
