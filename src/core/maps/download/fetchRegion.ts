import { attempt } from '../../tools/attempt.ts'
import { log } from '../../tools/log.ts'
import { isCovered, type MapOnDevice, zoneCovers } from '../coverage.ts'
import { MapRegion, wholeCountry, zones } from '../MapRegion.ts'
import { regionAddress } from '../regionAddress.ts'
import type { TransferEnd } from './transferWorker.ts'

/** The functions that the download of a map needs from the device and the network. */
export interface MapStore {
  transfer(key: string, address: string, report: (arrived: number, total: number) => void): Promise<TransferEnd>
  mapsOnDevice(): Promise<MapOnDevice[]>
  remove(key: string): Promise<void>
}

/** `size` is that of the present file, in bytes. */
export type Report = (fraction: number, size?: number) => void

/** Downloads what is missing of a region: a zone, a wilaya, or the whole country, which comes zone by zone. */
export async function fetchRegion(regionId: string, store: MapStore, report: Report): Promise<TransferEnd> {
  if (regionId === wholeCountry.id) return fetchCountry(store, report)
  const region = MapRegion.byId(regionId)
  if (!region) throw new Error(`Unknown region ID: ${regionId}`)
  if (isCovered(regionId, await store.mapsOnDevice())) {
    log(`TileService: Skip ${regionId} — it is on the device`)
    report(1)
    return 'done'
  }
  log(`TileService: Downloading ${regionId}`)
  const end = await store.transfer(regionId, regionAddress(regionId), (arrived, total) => {
    if (total > 0) report(arrived / total, total)
  })
  // The zone is downloaded, even if the wilayas' maps can't be removed.
  if (end === 'done' && !region.parentId) {
    await attempt('TileService: Needless maps stay: ', () => removeCoveredProvinces(regionId, store))
  }
  return end
}

async function fetchCountry(store: MapStore, report: Report): Promise<TransferEnd> {
  for (const [done, { id }] of zones.entries()) {
    const end = await fetchRegion(id, store, (fraction, size) => report((done + fraction) / zones.length, size))
    if (end !== 'done') return end
  }
  return 'done'
}

/** Removes the maps of wilayas that the new zone also shows: they would only take space. */
async function removeCoveredProvinces(zoneId: string, store: MapStore): Promise<void> {
  const maps = await store.mapsOnDevice()
  for (const wilaya of MapRegion.wilayasOf(zoneId)) {
    if (!maps.some(({ key }) => key === wilaya.id) || !zoneCovers(wilaya, maps)) continue
    await attempt(`TileService: ${wilaya.id} stays: `, async () => {
      await store.remove(wilaya.id)
      log(`TileService: Deduplicated — removed child province ${wilaya.id} (covered by ${zoneId})`)
    })
  }
}
