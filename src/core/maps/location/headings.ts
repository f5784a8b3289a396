import type { GeoPoint } from '../GeoPoint.ts'
import { haversineDistance } from '../haversineDistance.ts'
import type { PositionFix } from './PositionFix.ts'

const radians = (degrees: number) => (degrees * Math.PI) / 180
const aroundNorth = (degrees: number) => ((degrees % 360) + 360) % 360

/** The direction in which to set out from one place to reach another, in degrees from north. */
export function initialBearing(from: GeoPoint, to: GeoPoint): number {
  const [south, north] = [radians(from.latitude), radians(to.latitude)]
  const east = radians(to.longitude - from.longitude)
  const x = Math.sin(east) * Math.cos(north)
  const y = Math.cos(south) * Math.sin(north) - Math.sin(south) * Math.cos(north) * Math.cos(east)
  return aroundNorth((Math.atan2(x, y) * 180) / Math.PI)
}

/**
 * Moves a quarter of the way from the last heading to the new reading, the short way round, since compasses tremble.
 */
export function smoothHeading(before: number | undefined, reading: number): number {
  if (before === undefined) return reading
  const difference = aroundNorth(reading - before + 180) - 180
  return aroundNorth(before + difference / 4)
}

/**
 * The direction of movement, from the phone or else from the last two places; `undefined` while the phone hardly moves.
 */
export function courseOf(before: GeoPoint | undefined, fix: PositionFix): number | undefined {
  const { heading, speed } = fix
  if (heading !== null && Number.isFinite(heading) && speed !== null && speed > 0.5) return heading
  return before && haversineDistance(before, fix) > 3 ? initialBearing(before, fix) : undefined
}
