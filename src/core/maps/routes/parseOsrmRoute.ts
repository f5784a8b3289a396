import { isRow, type Row } from '../../backend/row.ts'
import { errorText } from '../../tools/attempt.ts'
import { log } from '../../tools/log.ts'
import { GeoPoint } from '../GeoPoint.ts'
import { decodePolyline } from './decodePolyline.ts'

/** A way over roads. */
export interface RouteResult {
  readonly points: readonly GeoPoint[]
  readonly distanceMeters: number
}

/** Reads the first route of an answer; `undefined` when it has no line that could be drawn. */
export function parseOsrmRoute(body: string): RouteResult | undefined {
  try {
    const answer: unknown = JSON.parse(body)
    if (!isRow(answer)) throw new Error('The answer is no object')
    const { code, routes } = answer
    if (code !== undefined && code !== 'Ok') {
      log(`ROUTE: OSRM returned code: ${code}`)
      return undefined
    }
    const [route] = Array.isArray(routes) ? routes : []
    return isRow(route) ? readRoute(route) : undefined
  } catch (error) {
    log(`ROUTE: Parse error: ${errorText(error)}`)
    return undefined
  }
}

function readRoute({ distance = 0, geometry }: Row): RouteResult | undefined {
  if (typeof distance !== 'number') throw new Error('The distance is no number')
  const isObject = isRow(geometry)
  const points = isObject ? placesOf(geometry) : typeof geometry === 'string' ? decodePolyline(geometry) : []
  if (points.length >= 2) {
    const [read, form] = isObject ? ['Parsed', 'GeoJSON'] : ['Decoded', 'polyline']
    log(`ROUTE: ${read} ${points.length} road points (${form}), distance=${Math.round(distance)}m`)
    return { points, distanceMeters: distance }
  }
  if (!isObject) log(`ROUTE: Unknown geometry format: ${typeof geometry}`)
  return undefined
}

function placesOf({ coordinates }: Row): GeoPoint[] {
  if (!Array.isArray(coordinates)) return []
  return coordinates.flatMap((place: unknown) => {
    const [longitude, latitude] = Array.isArray(place) ? place : []
    return typeof longitude === 'number' && typeof latitude === 'number' ? GeoPoint.of(latitude, longitude) : []
  })
}
