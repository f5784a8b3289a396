import { expect, test } from 'vitest'
import { isUpdateRequired } from './isUpdateRequired.ts'

test.each([
  ['1.0.1', false],
  ['1.0.0', false],
  ['0.9', false],
  ['1.0', false],
  ['1.0.2', true],
  ['1.0.10', true],
  ['1.1', true],
  ['2', true],
  ['1.0.1.0', true],
  ['', true],
  ['1.0.1-beta', true],
])('published version "%s": an update is required: %s', (latest, isRequired) => {
  expect(isUpdateRequired(latest, '1.0.1')).toBe(isRequired)
})
