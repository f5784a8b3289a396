import { atom } from 'jotai/vanilla'
import { deviceStore } from '../device/deviceStore.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { Readings } from '../tools/Readings.ts'
import { hearOfMaps } from './files/mapsChannel.ts'
import { mapsFolder, type RegionFile } from './files/mapsFolder.ts'
import { TileService } from './files/TileService.ts'

const filesCell = atom<readonly RegionFile[] | undefined>(undefined)
filesCell.onMount = () => {
  void refreshRegionFiles()
  return hearOfMaps((word) => word === 'changed' && refreshRegionFiles())
}

/** The maps on this device; nothing as long as nobody has looked. To be watched in the device's store. */
export const regionFilesCell = atom((get) => get(filesCell))

const readings = new Readings()

/** Looks into the maps' folder anew. When the cell changes, the new maps can be drawn. */
export async function refreshRegionFiles(): Promise<void> {
  const isNews = readings.begin()
  try {
    await TileService.loadRegions()
    const files = await mapsFolder.list()
    if (isNews()) deviceStore.set(filesCell, files)
  } catch (error) {
    log(`TileService: The maps' folder was not read: ${errorText(error)}`)
    if (isNews()) deviceStore.set(filesCell, (files) => files ?? [])
  }
}
