import { createStore } from 'jotai/vanilla'
import { expect, test } from 'vitest'
import { saveTyped, takeUnsaved } from './unsavedText.ts'

test('a field opens with what was typed last, until that is saved or the field was closed on it', async () => {
  const store = createStore()
  const fail = () => Promise.reject(new Error('no network'))
  const first = saveTyped(store, 'price', '200', fail)
  expect(takeUnsaved(store, 'price')).toBe('200')
  const second = saveTyped(store, 'price', '300', () => Promise.resolve())
  await expect(first).rejects.toThrow('no network')
  await second
  expect(takeUnsaved(store, 'price')).toBeUndefined()

  // The field was only looked at while the answer was awaited.
  const third = saveTyped(store, 'price', '400', fail)
  expect(takeUnsaved(store, 'price')).toBe('400')
  await expect(third).rejects.toThrow('no network')
  expect(takeUnsaved(store, 'price')).toBe('400')
})
