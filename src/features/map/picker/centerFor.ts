import type { MapOnDevice } from '../../../core/maps/coverage.ts'
import type { GeoPoint } from '../../../core/maps/GeoPoint.ts'
import { firstCenter } from '../camera.ts'

const north = { latitude: 36.5, longitude: 3 }

/** Where somebody begins to look for his house. Beside the maps on this phone there would be nothing to tap. */
export function centerFor(place: GeoPoint | undefined, regions: readonly MapOnDevice[]): [number, number] {
  const { latitude, longitude } = place ?? north
  const isShown = ({ bounds }: MapOnDevice) =>
    bounds &&
    bounds.south <= latitude &&
    latitude <= bounds.north &&
    bounds.west <= longitude &&
    longitude <= bounds.east
  return place || regions.some(isShown) ? [longitude, latitude] : firstCenter(regions)
}
