import { expect, test, vi } from 'vitest'
import { zones } from './MapRegion.ts'
import { MapTileEntry } from './MapTileEntry.ts'
import { isSeededList } from './MapTilesService.ts'
import { regionLink } from './regionAddress.ts'

vi.hoisted(() => vi.stubGlobal('location', { origin: 'http://127.0.0.1' }))

const entry = (id: string, more: object = {}) =>
  MapTileEntry.fromJson({ id, wilaya: 'Oran', regionId: 'wilaya_Oran', country: 'Algeria', ...more })

test('of maps that were added twice everybody keeps the same one; another country is another map', () => {
  const maps = [entry('b'), entry('a', { wilaya: ' oran ' }), entry('c', { country: 'Spain' })]
  const { kept, repeats } = MapTileEntry.withoutRepeats(maps)
  expect([kept, repeats].map((list) => list.map(({ id }) => id))).toEqual([['a', 'c'], ['b']])
})

test('a list that nobody has changed since its seeding leaves the catalogue in place', () => {
  const seeded = zones.map(({ id }) => entry(id, { link: regionLink(id) }))
  expect(isSeededList(seeded)).toBe(true)
  const withHost = zones.map(({ id }) => entry(id, { link: `http://localhost:5173${regionLink(id)}` }))
  expect(isSeededList(withHost)).toBe(true)
  expect(isSeededList(seeded.slice(1))).toBe(false)
  expect(
    isSeededList([...seeded.slice(1), entry('algeria_north', { link: 'https://maps.example/north.mbtiles' })]),
  ).toBe(false)
})

test('a row that can not be read fails the reading, a missing value does not', () => {
  expect(() => MapTileEntry.fromJson({ id: 7 })).toThrow()
  expect(MapTileEntry.fromJson({ id: 'a' })).toMatchObject({ size: '--', active: true, country: 'Algeria' })
})
