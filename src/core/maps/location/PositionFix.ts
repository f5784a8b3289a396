import type { GeoPoint } from '../GeoPoint.ts'

/** The position of the phone at a moment. */
export interface PositionFix extends GeoPoint {
  /** In metres. */
  readonly accuracy: number
  /** The direction of movement, in degrees from north; none at rest. */
  readonly heading: number | null
  /** In metres a second; none at rest. */
  readonly speed: number | null
}
