import { createElement } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { afterAll, expect, test, vi } from 'vitest'
import { MessageTime } from './MessageTime.tsx'

// The app reads the clock as soon as it is loaded.
vi.hoisted(() => void vi.useFakeTimers({ now: new Date(2027, 2, 29, 0, 5) }))
afterAll(() => void vi.useRealTimers())

test.each([
  ['today', new Date(2027, 2, 29, 0, 0), 'ltr', '0:00'],
  ['a few minutes before midnight, in a night of 23 hours', new Date(2027, 2, 28, 23, 59), 'rtl', 'أمس 23:59'],
  ['two days ago', new Date(2027, 2, 27, 9, 5), 'ltr', '27/3 9:05'],
  ['on this day a year ago', new Date(2026, 2, 29, 9, 5), 'ltr', '29/3/2026 9:05'],
  ['tomorrow, by a phone whose clock is behind', new Date(2027, 2, 30, 9, 5), 'ltr', '9:05'],
])('the time of a message that was written %s', (_when, time, dir, text) => {
  const markup = renderToStaticMarkup(createElement(MessageTime, { time }))
  expect(markup.replaceAll('\u2002', ' ')).toBe(`<bdi dir="${dir}">${text}</bdi>`)
})
