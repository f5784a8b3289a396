import { isRow, type Row, text } from '../backend/row.ts'
import { presentLink } from './regionAddress.ts'

/** A map file that the admins offer: of a wilaya, or of a part of some country. */
export interface MapTileEntry {
  readonly id: string
  /** The name of the map, even if it doesn't show a wilaya. */
  readonly wilaya: string
  readonly regionId: string
  readonly link: string
  readonly size: string
  readonly active: boolean
  readonly country: string
}

const alike = (text: string) => text.trim().toLowerCase()

export const MapTileEntry = {
  fromJson(value: Row): MapTileEntry {
    if (!isRow(value) || typeof value.id !== 'string') throw new TypeError('A map without an id')
    const { active } = value
    if (active != null && typeof active !== 'boolean') throw new TypeError('A map is either active or not')
    return {
      id: value.id,
      wilaya: text(value.wilaya),
      regionId: text(value.regionId),
      link: presentLink(text(value.link)),
      size: text(value.size, '--'),
      active: active ?? true,
      country: text(value.country, 'Algeria'),
    }
  },

  isPart: ({ regionId }: MapTileEntry): boolean => regionId.startsWith('part_'),

  /** Two admins may add the same map at once. Users then only see the entry with the smallest id. */
  withoutRepeats(entries: readonly MapTileEntry[]): { kept: MapTileEntry[]; repeats: MapTileEntry[] } {
    const first = new Map<string, string>()
    const keyOf = ({ wilaya, regionId, country }: MapTileEntry) =>
      JSON.stringify([wilaya, regionId, country].map(alike))
    for (const entry of entries) {
      const known = first.get(keyOf(entry))
      if (known === undefined || entry.id < known) first.set(keyOf(entry), entry.id)
    }
    const isFirst = (entry: MapTileEntry) => first.get(keyOf(entry)) === entry.id
    return { kept: entries.filter(isFirst), repeats: entries.filter((entry) => !isFirst(entry)) }
  },

  isSameName: (entry: MapTileEntry, name: string, country: string): boolean =>
    alike(entry.wilaya) === alike(name) && alike(entry.country) === alike(country),
}
