import { beforeEach, expect, test, vi } from 'vitest'
import { deviceStore } from '../device/deviceStore.ts'
import { MapThemeService, mapThemeCell } from './MapThemeService.ts'

const stored = new Map<string, string>()
beforeEach(() => {
  stored.clear()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
  })
})

test.each([
  ['night', 'night'],
  ['Night', 'day'],
  [undefined, 'day'],
])('a stored map theme of %s shows %s', (kept, shown) => {
  if (kept) stored.set('map_theme_mode', kept)
  MapThemeService.load()
  expect(deviceStore.get(mapThemeCell)).toBe(shown)
})

test('three steps lead through all themes, each kept at once', () => {
  MapThemeService.load()
  const kept = [1, 2, 3].map(() => {
    MapThemeService.cycleTheme()
    return stored.get('map_theme_mode')
  })
  expect(kept).toEqual(['night', 'cyberpunk', 'day'])
})
