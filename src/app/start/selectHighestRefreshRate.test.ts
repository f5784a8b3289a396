import { expect, test } from 'vitest'
import { fastestMode } from './selectHighestRefreshRate.ts'

test('the fastest display mode keeps the resolution, and of two equal ones the first is taken', () => {
  const mode = (id: number, width: number, refreshRate: number) => ({ id, width, height: 2400, refreshRate })
  const active = mode(1, 1080, 60)
  expect(fastestMode(active, [active, mode(2, 720, 144), mode(3, 1080, 120), mode(4, 1080, 120)]).id).toBe(3)
  expect(fastestMode(active, [active]).id).toBe(1)
})
