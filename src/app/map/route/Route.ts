import type { House } from '../../../core/houses/House.ts'
import { GeoPoint } from '../../../core/maps/GeoPoint.ts'
import { haversineDistance } from '../../../core/maps/haversineDistance.ts'
import { fetchOsrmRoute } from '../../../core/maps/routes/fetchOsrmRoute.ts'
import { straightLineRoute } from '../../../core/maps/routes/straightLineRoute.ts'

/** Where a route leads. */
export interface Destination extends GeoPoint {
  readonly houseId: string
  readonly title: string
}

export const destinationOf = ({ id, title, lat, lng }: House): Destination => ({
  ...GeoPoint.of(lat, lng),
  houseId: id,
  title,
})

export interface Route {
  readonly to: Destination
  readonly points: readonly GeoPoint[]
  readonly distanceMeters: number
  /** No road was found, or no server has answered. */
  readonly isStraight: boolean
}

export async function findRoute(from: GeoPoint, to: Destination): Promise<Route> {
  const road = await fetchOsrmRoute(from, to)
  return road
    ? { ...road, to, isStraight: false }
    : { to, points: straightLineRoute(from, to), distanceMeters: haversineDistance(from, to), isStraight: true }
}

export const distanceText = (meters: number): string =>
  meters < 1000 ? `${Math.round(meters)} م` : `${(meters / 1000).toFixed(1)} كم`
