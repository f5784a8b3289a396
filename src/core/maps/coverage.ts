import type { RegionFile } from './files/mapsFolder.ts'
import type { Bounds } from './files/RegionDatabases.ts'
import { MapRegion, wholeCountry, zones } from './MapRegion.ts'

/** A map on this device, and the area that it shows, as far as that is known. */
export interface MapOnDevice extends RegionFile {
  readonly bounds?: Bounds | undefined
  /** False when the map can't be read just now. It is kept, since it may open later. */
  readonly isOpen?: boolean
}

export const isOnDevice = (key: string, maps: readonly MapOnDevice[]): boolean => maps.some((map) => map.key === key)

/**
 * True if the map of the zone also shows this wilaya, so that the wilaya's own map isn't needed. Some zone files leave
 * out wilayas.
 */
export function zoneCovers(wilaya: MapRegion, maps: readonly MapOnDevice[]): boolean {
  const zone = maps.find(({ key }) => key === wilaya.parentId)
  const box = zone?.bounds ?? MapRegion.byId(zone?.key ?? '')
  return (
    box !== undefined &&
    box.west <= wilaya.west &&
    box.south <= wilaya.south &&
    box.east >= wilaya.east &&
    box.north >= wilaya.north
  )
}

/** The country counts as downloaded when all its zones are. */
export const isCountryOnDevice = (maps: readonly MapOnDevice[]): boolean =>
  zones.every(({ id }) => isOnDevice(id, maps))

/** True if there is nothing to download for a region, since its own map or one that contains it is on the device. */
export function isCovered(regionId: string, maps: readonly MapOnDevice[]): boolean {
  if (regionId === wholeCountry.id) return isCountryOnDevice(maps)
  const region = MapRegion.byId(regionId)
  return isOnDevice(regionId, maps) || (region !== undefined && zoneCovers(region, maps))
}
