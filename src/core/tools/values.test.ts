import { expect, test } from 'vitest'
import { nightsBetween, parseBackendDate } from './days.ts'
import { parseBoolValue, parseDateTimeValue } from './values.ts'

test.each([
  ['2026-03-10', new Date(2026, 2, 10)],
  ['2026-03-10T10:00:00', new Date(2026, 2, 10, 10)],
  ['2026-03-10T23:30:00Z', new Date(Date.UTC(2026, 2, 10, 23, 30))],
  ['2026-03-10 12:00:00.123456+01:00', new Date(Date.UTC(2026, 2, 10, 11, 0, 0, 123))],
  ['2026-03-10T12:00:00+01', new Date(Date.UTC(2026, 2, 10, 11))],
  [1_700_000_000_000, new Date(1_700_000_000_000)],
  ['March 10, 2026', null],
  ['294276-12-31T23:59:59+00:00', null],
  ['294276-12-31', null],
  ['2026', null],
  ['', null],
  [true, null],
  [null, null],
])('%s is read as a date-time', (value, date) => {
  expect(parseDateTimeValue(value)).toEqual(date)
})

test('a number beyond the range of date-times is refused', () => {
  expect(() => parseDateTimeValue(8.7e15)).toThrow(RangeError)
})

test.each([
  ['TRUE', true],
  [1, true],
  ['1', true],
  ['0', false],
  ['False', false],
  ['yes', undefined],
  [2, undefined],
  [null, undefined],
])('%s is read as a truth value', (value, truth) => {
  expect(parseBoolValue(value, true)).toBe(truth ?? true)
  expect(parseBoolValue(value, false)).toBe(truth ?? false)
})

test.each([
  ['2025-03-01', '2025-03-01'],
  ['2025-03-01T10:00:00', '2025-03-01'],
  ['2025-03-01T23:30:00Z', '2025-03-02'],
  ['no date', null],
])('the backend date %s is the day %s', (value, day) => {
  expect(parseBackendDate(value)).toBe(day)
})

test('nights are counted by the calendar, also when the clocks change', () => {
  expect(nightsBetween(new Date(2026, 2, 28, 12), new Date(2026, 2, 30, 1))).toBe(2)
})
