import type { GeoPoint } from './GeoPoint.ts'

const earthRadius = 6_371_000
const radians = (degrees: number) => (degrees * Math.PI) / 180

/** The shortest way over the ground from one place to another, in metres. */
export function haversineDistance(from: GeoPoint, to: GeoPoint): number {
  const height = Math.sin(radians(to.latitude - from.latitude) / 2) ** 2
  const width = Math.sin(radians(to.longitude - from.longitude) / 2) ** 2
  const share = height + Math.cos(radians(from.latitude)) * Math.cos(radians(to.latitude)) * width
  return 2 * earthRadius * Math.atan2(Math.sqrt(share), Math.sqrt(1 - share))
}
