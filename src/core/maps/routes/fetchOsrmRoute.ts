import { errorText } from '../../tools/attempt.ts'
import { log } from '../../tools/log.ts'
import { withinTime } from '../../tools/withinTime.ts'
import type { GeoPoint } from '../GeoPoint.ts'
import { haversineDistance } from '../haversineDistance.ts'
import { parseOsrmRoute, type RouteResult } from './parseOsrmRoute.ts'
import { type RouteServices, routeServices } from './routeServices.ts'

const patience = 8000
const triesOfTheFirst = 3
const pause = 1500
const query = '?overview=full&geometries=geojson&steps=true'
const carQuery = '?overview=full&geometries=geojson&alternatives=true&steps=true'

/**
 * The way by road from one place to another. Returns `undefined` when none was found, which is no error: a straight
 * line is then drawn. The first service gets three tries, since a phone's network comes and goes, the others one each.
 */
export async function fetchOsrmRoute(
  start: GeoPoint,
  end: GeoPoint,
  { all, cars }: RouteServices = routeServices,
): Promise<RouteResult | undefined> {
  if (!needsRoute(start, end) || !navigator.onLine) return undefined
  const places = `${placeText(start)};${placeText(end)}`

  for (let attempt = 1; all && attempt <= triesOfTheFirst; attempt++) {
    if (attempt > 1) {
      const milliseconds = (attempt - 1) * pause
      log(`ROUTE: Retrying primary FOSSGIS car endpoint (attempt ${attempt}/3) after ${milliseconds}ms...`)
      await new Promise((resolve) => setTimeout(resolve, milliseconds))
    }
    log(`ROUTE: Trying FOSSGIS car endpoint (attempt ${attempt}/3)...`)
    const route = await ask(`${all}/routed-car/route/v1/driving/${places}${carQuery}`, {
      found: 'FOSSGIS car',
      empty: `Primary endpoint returned invalid/empty data (attempt ${attempt})`,
      failed: `Primary endpoint failed (attempt ${attempt})`,
    })
    if (route) return route
  }

  const fallbacks = [
    cars && `${cars}/route/v1/driving/${places}${carQuery}`,
    all && `${all}/routed-bike/route/v1/driving/${places}${query}`,
    all && `${all}/routed-foot/route/v1/driving/${places}${query}`,
  ]
  for (const [index, address] of fallbacks.entries()) {
    if (!address) continue
    const number = index + 2
    log(`ROUTE: Trying fallback endpoint ${number}/4...`)
    const route = await ask(address, {
      found: `endpoint ${number}`,
      empty: `Endpoint ${number} returned invalid/empty data`,
      failed: `Endpoint ${number} failed`,
    })
    if (route) return route
  }
  return undefined
}

function needsRoute(start: GeoPoint, end: GeoPoint): boolean {
  const isNowhere = ({ latitude, longitude }: GeoPoint) => latitude === 0 && longitude === 0
  if (isNowhere(start) || isNowhere(end)) return false
  if (Math.max(Math.abs(start.latitude), Math.abs(end.latitude)) > 90) {
    const found = `start.lat=${start.latitude}, end.lat=${end.latitude}`
    log(`ROUTE: Latitude out of range — possible coordinate swap (${found})`)
    return false
  }
  if (Math.max(Math.abs(start.longitude), Math.abs(end.longitude)) > 180) {
    const found = `start.lng=${start.longitude}, end.lng=${end.longitude}`
    log(`ROUTE: Longitude out of range — possible coordinate swap (${found})`)
    return false
  }
  const distance = haversineDistance(start, end)
  if (distance >= 5) return true
  log(`ROUTE: Start and end too close (${Math.round(distance)}m), no route needed`)
  return false
}

const placeText = ({ latitude, longitude }: GeoPoint) => `${longitude.toFixed(6)},${latitude.toFixed(6)}`

/** Sends one request. `words` are the texts for the log. */
async function ask(
  address: string,
  words: { found: string; empty: string; failed: string },
): Promise<RouteResult | undefined> {
  const request = new AbortController()
  try {
    const answer = await withinTime(patience, () => fetch(address, { signal: request.signal }))
    if (!answer.ok) throw new Error(`HTTP ${answer.status}`)
    const body = await withinTime(patience, () => answer.text())
    const route = answer.status === 200 && body ? parseOsrmRoute(body) : undefined
    if (!route) {
      log(`ROUTE: ${words.empty}`)
      return undefined
    }
    const distance = Math.round(route.distanceMeters)
    log(`ROUTE: Got road route from ${words.found} with ${route.points.length} points, ${distance}m`)
    return route
  } catch (error) {
    log(`ROUTE: ${words.failed}: ${errorText(error)}`)
    return undefined
  } finally {
    // An answer that comes too late must not cost the user's data.
    request.abort()
  }
}
