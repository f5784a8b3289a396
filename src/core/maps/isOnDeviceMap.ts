import { TileService } from './files/TileService.ts'
import { tileAt } from './tileAt.ts'

/**
 * A map that has a tile of this zoom also has the tiles of the higher zooms in it. So this tile tells whether the map
 * shows a place.
 */
const zoom = 12

/** True if a map on this device shows the place. A map ends where its region ends. */
export async function isOnDeviceMap(latitude: number, longitude: number): Promise<boolean> {
  const { column, row } = tileAt(latitude, longitude, zoom)
  return (await TileService.getTile(zoom, column, row)) !== undefined
}
