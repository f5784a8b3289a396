import type { RegionFile } from './files/mapsFolder.ts'
import type { Bounds } from './files/RegionDatabases.ts'
import { MapRegion, wholeCountry, zones } from './MapRegion.ts'

/** A map on this device, and what it shows as far as that is known. */
export interface MapOnDevice extends RegionFile {
  readonly bounds?: Bounds | undefined
  /** One that can't be read just now is kept, and may open later. */
  readonly isOpen?: boolean
}

export const isOnDevice = (key: string, maps: readonly MapOnDevice[]): boolean => maps.some((map) => map.key === key)

/** Does the map of its zone make this wilaya's own needless? Zones have been cut by boxes that leave some out. */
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

/** The country is there when its zones are. */
export const isCountryOnDevice = (maps: readonly MapOnDevice[]): boolean =>
  zones.every(({ id }) => isOnDevice(id, maps))

/** Is there nothing to download for this region, since it or what contains it is on the device? */
export function isCovered(regionId: string, maps: readonly MapOnDevice[]): boolean {
  if (regionId === wholeCountry.id) return isCountryOnDevice(maps)
  const region = MapRegion.byId(regionId)
  return isOnDevice(regionId, maps) || (region !== undefined && zoneCovers(region, maps))
}
