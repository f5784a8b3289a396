import type { GeoPoint } from '../GeoPoint.ts'
import { haversineDistance } from '../haversineDistance.ts'
import type { PositionFix } from './PositionFix.ts'

const radians = (degrees: number) => (degrees * Math.PI) / 180
const aroundNorth = (degrees: number) => ((degrees % 360) + 360) % 360

/** In which direction one sets out from a place to reach another, in degrees from north. */
export function initialBearing(from: GeoPoint, to: GeoPoint): number {
  const [south, north] = [radians(from.latitude), radians(to.latitude)]
  const east = radians(to.longitude - from.longitude)
  const x = Math.sin(east) * Math.cos(north)
  const y = Math.cos(south) * Math.sin(north) - Math.sin(south) * Math.cos(north) * Math.cos(east)
  return aroundNorth((Math.atan2(x, y) * 180) / Math.PI)
}

/** Follows a trembling compass by a quarter of the way at a time, the short way round. */
export function smoothHeading(before: number | undefined, reading: number): number {
  if (before === undefined) return reading
  const difference = aroundNorth(reading - before + 180) - 180
  return aroundNorth(before + difference / 4)
}

/** The way somebody moves: as the phone says, or from the last place to this one; none while he hardly moves. */
export function courseOf(before: GeoPoint | undefined, fix: PositionFix): number | undefined {
  const { heading, speed } = fix
  if (heading !== null && Number.isFinite(heading) && speed !== null && speed > 0.5) return heading
  return before && haversineDistance(before, fix) > 3 ? initialBearing(before, fix) : undefined
}
