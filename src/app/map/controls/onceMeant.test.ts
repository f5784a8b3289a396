import { expect, test, vi } from 'vitest'
import { onceMeant } from './onceMeant.ts'

test('of a double tap only the first counts, whatever has come under the finger; the next one counts again', () => {
  vi.useFakeTimers({ toFake: ['performance'] })
  const done: string[] = []
  const tap = (what: string, after: number) => {
    vi.advanceTimersByTime(after)
    onceMeant(() => done.push(what))
  }
  tap('the route ends', 0)
  tap('rent becomes buy', 200)
  tap('buy', 400)
  vi.useRealTimers()
  expect(done).toEqual(['the route ends', 'buy'])
})
