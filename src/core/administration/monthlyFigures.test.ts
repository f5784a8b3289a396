import { expect, test } from 'vitest'
import { bestMonth, formatRevenueDinars, growth, monthBefore, monthsOf } from './monthlyFigures.ts'

const figures = { '2025-12': 2000, '2026-01': 1500, '2026-12': 7 }

test('a month before January lies in the year before', () => {
  const january = new Date(2026, 0, 31)
  expect([0, 1, 2].map((months) => monthBefore(figures, january, months))).toEqual([1500, 2000, 0])
  expect(monthsOf(figures, 2026)).toEqual([1500, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 7])
})

test.each([
  [1500, 2000, -25],
  [1500, 0, 100],
  [0, 0, 0],
])('%d after %d is a growth of %d %%', (now, before, percent) => {
  expect(growth(now, before)).toBe(percent)
})

test.each([
  [0, '0 د.ج'],
  [950, '950 د.ج'],
  [12_500, '12,500 د.ج'],
  [999_999, '999,999 د.ج'],
  [2_345_678, '2.3م د.ج'],
])('%d dinars are written as %s', (amount, written) => {
  expect(formatRevenueDinars(amount)).toBe(written)
})

test('of equal months the later one is the best', () => {
  expect(bestMonth([0, 5, 1, 5, 0])).toBe(3)
  expect(bestMonth(Array(12).fill(0))).toBe(11)
})
