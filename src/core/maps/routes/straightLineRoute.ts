import { GeoPoint } from '../GeoPoint.ts'
import { haversineDistance } from '../haversineDistance.ts'

/** The line that is drawn where no road leads, with a point about every 500 metres. */
export function straightLineRoute(from: GeoPoint, to: GeoPoint): GeoPoint[] {
  const steps = Math.min(Math.max(Math.ceil(haversineDistance(from, to) / 500), 2), 100)
  return Array.from({ length: steps + 1 }, (_, step) =>
    GeoPoint.of(
      from.latitude + ((to.latitude - from.latitude) * step) / steps,
      from.longitude + ((to.longitude - from.longitude) * step) / steps,
    ),
  )
}
