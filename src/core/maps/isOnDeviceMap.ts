import { TileService } from './files/TileService.ts'
import { tileAt } from './tileAt.ts'

/** A map that has a tile of this zoom also has the tiles of the higher zooms in it. */
const wholeFrom = 12

/**
 * True if a map on this device shows the place, near enough to tell streets apart or at the given zoom. A map ends where
 * its region ends. From afar it also shows the land around it.
 */
export async function isOnDeviceMap(latitude: number, longitude: number, zoom = wholeFrom): Promise<boolean> {
  const level = Math.min(Math.floor(zoom), wholeFrom)
  const { column, row } = tileAt(latitude, longitude, level)
  return (await TileService.getTile(level, column, row)) !== undefined
}
