import { elapsedSince } from '../../tools/elapsedSince.ts'
import { log } from '../../tools/log.ts'
import type { GeoPoint } from '../GeoPoint.ts'
import { haversineDistance } from '../haversineDistance.ts'
import { coastlinePolylines } from './coastlinePolylines.ts'

export interface BeachDistanceResult {
  readonly roadMeters: number
}

/** Roads are longer than the straight line by this factor. */
const roadFactor = 1.3
const farthest = 200_000
const day = 25 * 60 * 60 * 1000

/** The results of the last day, one for each square of 0.01 degrees. */
const found = new Map<string, { result: BeachDistanceResult; at: number }>()

/** How far a house is from the sea, calculated on the phone from a rough drawing of the coasts. */
export const BeachDistance = {
  findNearestCoast(latitude: number, longitude: number): BeachDistanceResult | undefined {
    const hasPlace = latitude !== 0 || longitude !== 0
    if (!hasPlace || Math.abs(latitude) > 90 || Math.abs(longitude) > 180) return undefined
    const key = `${latitude.toFixed(2)}_${longitude.toFixed(2)}`
    const known = found.get(key)
    if (known && elapsedSince(known.at) < day) return known.result

    const straight = metersToCoast({ latitude, longitude })
    const roadMeters = Math.round(straight * roadFactor)
    if (roadMeters > farthest) {
      log(`[BeachDistance] Nearest coast is ${Math.floor(roadMeters / 1000)}km away — too far`)
      return undefined
    }
    const kilometres = [straight, roadMeters].map((meters) => (meters / 1000).toFixed(1))
    log(
      `[BeachDistance] Found coastline → ${kilometres[0]}km straight, ${kilometres[1]}km road (x1.3) for (${latitude}, ${longitude})`,
    )
    const result = { roadMeters }
    found.set(key, { result, at: Date.now() })
    return result
  },
}

function metersToCoast(place: GeoPoint): number {
  let nearest = Number.POSITIVE_INFINITY
  for (const line of coastlinePolylines) {
    let from = pointOf(line, 0)
    for (let index = 2; index < line.length; index += 2) {
      const to = pointOf(line, index)
      nearest = Math.min(nearest, pointToSegmentMeters(place, from, to))
      from = to
    }
  }
  return nearest
}

const pointOf = (line: readonly number[], index: number): GeoPoint => ({
  latitude: line[index] ?? 0,
  longitude: line[index + 1] ?? 0,
})

/** Finds the nearest point as if all degrees were equally long, which is exact enough for such a rough drawing. */
function pointToSegmentMeters(place: GeoPoint, from: GeoPoint, to: GeoPoint): number {
  const north = to.latitude - from.latitude
  const east = to.longitude - from.longitude
  const length = north ** 2 + east ** 2
  const along = (place.latitude - from.latitude) * north + (place.longitude - from.longitude) * east
  const share = length < 1e-12 ? 0 : Math.min(Math.max(along / length, 0), 1)
  return haversineDistance(place, {
    latitude: from.latitude + share * north,
    longitude: from.longitude + share * east,
  })
}
