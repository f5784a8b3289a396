import { createStore } from 'jotai/vanilla'
import { expect, test } from 'vitest'
import { dropUnsaved, saveTyped, unsavedText } from './unsavedText.ts'

test('a field opens with what was typed last, until that is saved or given up', async () => {
  const store = createStore()
  let fail = () => {}
  const failure = new Promise<never>((_, reject) => {
    fail = () => reject(new Error('no network'))
  })
  const first = saveTyped(store, 'price', '200', () => failure)
  expect(unsavedText(store, 'price')).toBe('200')
  const second = saveTyped(store, 'price', '300', () => Promise.resolve())
  expect(unsavedText(store, 'price')).toBe('300')
  await second
  fail()
  await expect(first).rejects.toThrow('no network')
  expect(unsavedText(store, 'price')).toBeUndefined()

  await expect(saveTyped(store, 'price', '400', () => failure)).rejects.toThrow('no network')
  expect(unsavedText(store, 'price')).toBe('400')
  dropUnsaved(store, 'price')
  expect(unsavedText(store, 'price')).toBeUndefined()
})
