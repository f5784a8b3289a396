import { MapTileEntry } from '../../core/maps/MapTileEntry.ts'

export interface CountryMaps {
  readonly country: string
  readonly wilayas: readonly MapTileEntry[]
  readonly parts: readonly MapTileEntry[]
}

/** The maps by their country: Algeria first, then by name. */
export function groupByCountry(entries: readonly MapTileEntry[]): CountryMaps[] {
  const countries = new Set(entries.map(countryOf))
  const place = (country: string) => (country === 'Algeria' ? '' : country)
  return [...countries]
    .sort((a, b) => (place(a) < place(b) ? -1 : 1))
    .map((country) => {
      const maps = entries.filter((entry) => countryOf(entry) === country)
      return {
        country,
        wilayas: maps.filter((entry) => !MapTileEntry.isPart(entry)),
        parts: maps.filter(MapTileEntry.isPart),
      }
    })
}

const countryOf = ({ country }: MapTileEntry) => country || 'Other'
