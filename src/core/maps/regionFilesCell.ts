import { atom } from 'jotai/vanilla'
import { deviceStore } from '../device/deviceStore.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { Readings } from '../tools/Readings.ts'
import type { MapOnDevice } from './coverage.ts'
import { hearOfMaps } from './files/mapsChannel.ts'
import { mapsFolder } from './files/mapsFolder.ts'
import { TileService } from './files/TileService.ts'

const filesCell = atom<readonly MapOnDevice[] | undefined>(undefined)
filesCell.onMount = () => {
  void refreshRegionFiles()
  return hearOfMaps((word) => word === 'changed' && refreshRegionFiles())
}

/** The maps on this device; nothing as long as nobody has looked. To be watched in the device's store. */
export const regionFilesCell = atom((get) => get(filesCell))

const troubleCell = atom<'damaged' | { readonly error: string } | undefined>(undefined)
/** Why the maps that lie here can't be drawn, as far as one is to blame. */
export const mapTroubleCell = atom((get) => get(troubleCell))

const readings = new Readings()

/** Looks into the maps' folder anew. When the cell changes, the new maps can be drawn. */
export async function refreshRegionFiles(): Promise<void> {
  const isNews = readings.begin()
  try {
    const maps = await mapsOnDevice()
    if (isNews()) deviceStore.set(filesCell, maps)
  } catch (error) {
    log(`TileService: The maps' folder was not read: ${errorText(error)}`)
    if (isNews()) deviceStore.set(filesCell, (files) => files ?? [])
  }
}

/** What lies in the folder now, opened and with what each map shows. */
export async function mapsOnDevice(): Promise<MapOnDevice[]> {
  const before = await mapsFolder.list()
  if (!before.length) return []
  try {
    await TileService.loadRegions()
    const { bounds, failure, wasDamaged } = await TileService.getState()
    deviceStore.set(troubleCell, failure ? { error: failure } : wasDamaged ? 'damaged' : undefined)
    // A damaged map has gone by now.
    const files = await mapsFolder.list()
    return files.map((file) => ({ ...file, bounds: bounds[file.key], isOpen: file.key in bounds }))
  } catch (error) {
    log(`TileService: The maps were not opened: ${errorText(error)}`)
    deviceStore.set(troubleCell, { error: errorText(error) })
    return before.map((file) => ({ ...file, isOpen: false }))
  }
}
