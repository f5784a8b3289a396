import { expect, test } from 'vitest'
import { readNumber, readWholeNumber } from './readNumbers.ts'

test.each([
  ['٣٥٠٠', 3500],
  ['۱۲', 12],
  [' 42 ', 42],
  ['0042', 42],
  ['12a', undefined],
  ['', undefined],
  ['-5', undefined],
  ['1.5', undefined],
  ['1 200', 1200],
  ['9\u202f600\u00a0000', 9_600_000],
  ['١٬٢٠٠', 1200],
  ['1.000', 1000],
  ['12,500,000', 12_500_000],
  ['1.200,500', undefined],
  ['12 34', undefined],
  ['1200 000', undefined],
  ['1,20', undefined],
  ['0.500', undefined],
  ['99999999999999999999', undefined],
])('the typed text "%s" is the whole number %s', (typed, number) => {
  expect(readWholeNumber(typed)).toBe(number)
})

test.each([
  ['٣٫٥', 3.5],
  ['2,25', 2.25],
  ['7', 7],
  ['1 200,5', 1200.5],
  ['33.333', 33.333],
  ['1.2.3', undefined],
  ['.', undefined],
])('the typed text "%s" is the number %s', (typed, number) => {
  expect(readNumber(typed)).toBe(number)
})
