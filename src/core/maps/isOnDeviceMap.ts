import { TileService } from './files/TileService.ts'
import { tileAt } from './tileAt.ts'

/** A map that has a tile of this zoom also has the tiles of the higher zooms in it. */
const wholeFrom = 12

/**
 * True if a map on this device shows the place at this zoom, by default with its streets. In detail a map shows only
 * its own region, from afar also the land around it.
 */
export async function isOnDeviceMap(latitude: number, longitude: number, zoom = wholeFrom): Promise<boolean> {
  const level = Math.min(Math.floor(zoom), wholeFrom)
  const { column, row } = tileAt(latitude, longitude, level)
  return (await TileService.getTile(level, column, row)) !== undefined
}
