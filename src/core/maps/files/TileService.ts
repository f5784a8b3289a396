import { workerLink } from '../../tools/workerLink.ts'
import type { Bounds, OpenMaps } from './RegionDatabases.ts'
import type { TilesWorker } from './tilesWorker.ts'

/** The worker that reads the maps. */
const tiles = workerLink<TilesWorker>(
  () => new Worker(new URL('./tilesWorker.ts', import.meta.url), { type: 'module' }),
)

/** The maps on this device, for everything that draws them. */
export const TileService = {
  getTile: (zoom: number, column: number, row: number) => tiles.call((worker) => worker.tile(zoom, column, row)),

  /** Opens new maps in the folder. Does nothing before the first request for a map, which opens them anyway. */
  async loadRegions(): Promise<void> {
    if (tiles.isOpen()) await tiles.call((worker) => worker.load())
  },

  getState: (): Promise<OpenMaps> => tiles.call((worker) => worker.state()),

  /** The box around all maps on this device. */
  async getBounds(): Promise<Bounds | undefined> {
    const boxes = Object.values((await TileService.getState()).bounds).filter((box) => box !== undefined)
    return boxes.length
      ? {
          west: Math.min(...boxes.map((box) => box.west)),
          south: Math.min(...boxes.map((box) => box.south)),
          east: Math.max(...boxes.map((box) => box.east)),
          north: Math.max(...boxes.map((box) => box.north)),
        }
      : undefined
  },
}
