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
  ['99999999999999999999', undefined],
])('the typed text "%s" is the whole number %s', (typed, number) => {
  expect(readWholeNumber(typed)).toBe(number)
})

test.each([
  ['٣٫٥', 3.5],
  ['2,25', 2.25],
  ['7', 7],
  ['1.2.3', undefined],
  ['.', undefined],
])('the typed text "%s" is the number %s', (typed, number) => {
  expect(readNumber(typed)).toBe(number)
})
