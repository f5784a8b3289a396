import { TileService } from './files/TileService.ts'
import { tileAt } from './tileAt.ts'

/** A map that has a tile of this zoom has all that lies below it, so by it a place counts as on the map. */
const zoom = 12

/** Does a map on this device show the place? A map is cut where its region ends. */
export async function isOnDeviceMap(latitude: number, longitude: number): Promise<boolean> {
  const { column, row } = tileAt(latitude, longitude, zoom)
  return (await TileService.getTile(zoom, column, row)) !== undefined
}
