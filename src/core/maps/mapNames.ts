import { isRow } from '../backend/row.ts'
import { preferences } from '../device/preferences.ts'
import { MapRegion } from './MapRegion.ts'

const place = 'map_names'

function read(): Record<string, unknown> {
  try {
    const names: unknown = JSON.parse(preferences.get(place) ?? '{}')
    return isRow(names) ? names : {}
  } catch {
    return {}
  }
}

/** The names of the maps on this device. They are stored, since the admins may take a map off their list. */
export const mapNames = {
  of(key: string): string {
    const kept = read()[key]
    return MapRegion.byId(key)?.nameAr ?? (typeof kept === 'string' ? kept : key)
  },

  keep(key: string, name: string): void {
    preferences.set(place, JSON.stringify({ ...read(), [key]: name }))
  },
}
