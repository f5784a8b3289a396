import { atom } from 'jotai/vanilla'
import { deviceStore } from '../device/deviceStore.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { Readings } from '../tools/Readings.ts'
import type { MapOnDevice } from './coverage.ts'
import { hearOfMaps } from './files/mapsChannel.ts'
import { mapsFolder } from './files/mapsFolder.ts'
import { clearLeftovers } from './files/mapsTurn.ts'
import { TileService } from './files/TileService.ts'

const filesCell = atom<readonly MapOnDevice[] | undefined>(undefined)
filesCell.onMount = () => {
  isWatched = true
  void begin()
  const stopHearing = hearOfMaps((word) => word === 'changed' && refreshRegionFiles())
  return () => {
    isWatched = false
    clearTimeout(next)
    stopHearing()
  }
}

/** The maps on this device; `undefined` until the folder was read. Read this cell from `deviceStore`. */
export const regionFilesCell = atom((get) => get(filesCell))

const troubleCell = atom<'damaged' | 'unopened' | undefined>(undefined)
/** Why maps on this device can't be drawn, if there is a problem. */
export const mapTroubleCell = atom((get) => get(troubleCell))

let hasBegun = false

/**
 * Reads the folder. After the start of the app it also removes what broken downloads have left, and asks the browser to
 * keep the maps.
 */
async function begin(): Promise<void> {
  await refreshRegionFiles()
  if (hasBegun) return
  hasBegun = true
  if (deviceStore.get(filesCell)?.length) void mapsFolder.keep()
  void clearLeftovers()
}

const readings = new Readings()
let isWatched = false
let next: ReturnType<typeof setTimeout> | undefined
/** How many readings in a row have left a map unopened. */
let inVain = 0

/** Reads the maps' folder again. When the cell changes, the new maps can be drawn. */
export async function refreshRegionFiles(): Promise<void> {
  const isNews = readings.begin()
  try {
    const maps = await mapsOnDevice()
    if (!isNews()) return
    deviceStore.set(filesCell, maps)
    lookAgain(maps.every(({ isOpen }) => isOpen))
  } catch (error) {
    log(`TileService: The maps' folder was not read: ${errorText(error)}`)
    deviceStore.set(troubleCell, 'unopened')
    deviceStore.set(filesCell, (files) => files ?? [])
    lookAgain(false)
  }
}

/**
 * After a reading that left a map unopened the next one follows by itself, after ever longer pauses, while the cell is
 * watched.
 */
function lookAgain(isWhole: boolean): void {
  clearTimeout(next)
  inVain = isWhole ? 0 : inVain + 1
  if (isWatched && !isWhole) next = setTimeout(refreshRegionFiles, Math.min(1000 * 2 ** inVain, 60_000))
}

/** Opens the maps in the folder, and returns them with the area that each one shows. */
export async function mapsOnDevice(): Promise<MapOnDevice[]> {
  const before = await mapsFolder.list()
  if (!before.length) {
    // The user still has to be told that a damaged map was removed.
    deviceStore.set(troubleCell, (trouble) => (trouble === 'damaged' ? trouble : undefined))
    return []
  }
  try {
    await TileService.loadRegions()
    const { bounds, failure, wasDamaged } = await TileService.getState()
    deviceStore.set(troubleCell, failure ? 'unopened' : wasDamaged ? 'damaged' : undefined)
    // Damaged maps have been removed by now.
    const files = await mapsFolder.list()
    return files.map((file) => ({ ...file, bounds: bounds[file.key], isOpen: file.key in bounds }))
  } catch (error) {
    log(`TileService: The maps were not opened: ${errorText(error)}`)
    deviceStore.set(troubleCell, 'unopened')
    return before.map((file) => ({ ...file, isOpen: false }))
  }
}
