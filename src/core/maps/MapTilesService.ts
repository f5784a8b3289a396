import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { liveCell } from '../backend/liveCell.ts'
import { readAllRows } from '../backend/readAllRows.ts'
import { clientCell } from '../backend/session.ts'
import { AppError } from '../tools/AppError.ts'
import { zones } from './MapRegion.ts'
import { MapTileEntry } from './MapTileEntry.ts'
import { presentLink, regionLink } from './regionAddress.ts'

interface MapTileWishes {
  readonly country: string
  readonly link: string
  readonly name: string
}

const now = () => new Date().toISOString()

/** The list of map files that the admins offer. Everybody may read it, only admins may change it. */
export class MapTilesService {
  constructor(private readonly client: BackendClient) {}

  async getTiles(): Promise<MapTileEntry[]> {
    const rows = await readAllRows((from, to) =>
      this.client
        .from('map_tiles')
        .select('id, wilaya, regionId, link, size, active, country')
        .order('wilaya', { ascending: false })
        .order('id')
        .range(from, to),
    )
    return rows.map(MapTileEntry.fromJson)
  }

  async addTile({ country, link, name }: MapTileWishes, kind: 'wilaya' | 'part'): Promise<void> {
    const id = `tile_${Date.now()}_${crypto.getRandomValues(new Uint32Array(1))[0]}`
    const regionId = `${kind}_${name}`
    const { error } = await this.client
      .from('map_tiles')
      .insert({ id, wilaya: name, regionId, link, country, updatedAt: now() })
    if (error) throw error
  }

  /** Fields that are left out keep their stored values. */
  updateTile(id: string, { country, link, name }: Partial<MapTileWishes>): Promise<void> {
    return this.change(id, { wilaya: name, link, country, updatedAt: now() })
  }

  /** Offers the map to everybody again, even if it was switched off. */
  resendTile(id: string): Promise<void> {
    return this.change(id, { active: true, updatedAt: now() })
  }

  setTileActive(id: string, active: boolean): Promise<void> {
    return this.change(id, { active })
  }

  async deleteTile(id: string): Promise<void> {
    const { data, error } = await this.client.from('map_tiles').delete().eq('id', id).select('id')
    if (error) throw error
    if (!data.length) throw new AppError('لم تعد الخريطة موجودة')
  }

  /** Fills an empty list with the three zones. */
  async seedDefaultTiles(): Promise<void> {
    const { data, error } = await this.client.from('map_tiles').select('id').limit(1)
    if (error) throw error
    if (data.length) return
    const seeded = await this.client.from('map_tiles').upsert(zones.map(defaultMapTileRow), { onConflict: 'id' })
    if (seeded.error) throw seeded.error
  }

  /** Raises when the row was deleted meanwhile, or when this user may not change it: the answer then has no row. */
  private async change(id: string, values: object): Promise<void> {
    const { data, error } = await this.client.from('map_tiles').update(values).eq('id', id).select('id')
    if (error) throw error
    if (!data.length) throw new AppError('لم تعد الخريطة موجودة')
  }
}

const defaultMapTileRow = ({ id, name }: { id: string; name: string }) => ({
  id,
  wilaya: name,
  regionId: id,
  link: regionLink(id),
  country: 'Algeria',
  updatedAt: now(),
})

/**
 * True if the list is just what `seedDefaultTiles` wrote. The app's own catalogue offers the same files, and the
 * wilayas too.
 */
export const isSeededList = (entries: readonly MapTileEntry[]): boolean =>
  entries.length === zones.length &&
  zones.every(({ id }) => entries.some((entry) => entry.id === id && entry.link === presentLink(regionLink(id))))

export const mapTilesServiceCell = atom((get) => new MapTilesService(get(clientCell)))

/** The maps that the admins offer, including those that are switched off. The list follows every change. */
export const mapTileEntriesCell = liveCell({
  table: 'map_tiles',
  read: (store) => store.get(mapTilesServiceCell).getTiles(),
})
