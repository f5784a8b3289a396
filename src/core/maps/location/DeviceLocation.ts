import { errorText } from '../../tools/attempt.ts'
import { log } from '../../tools/log.ts'
import { haversineDistance } from '../haversineDistance.ts'
import { LocationFailure } from './LocationFailure.ts'
import type { PositionFix } from './PositionFix.ts'

/**
 * Whether the app may read the position. After "denied" it may ask again; "deniedForever" can only be changed by the
 * user, in the browser's settings.
 */
export type LocationPermission = 'granted' | 'denied' | 'deniedForever'

const tries = [
  { name: 'bestForNavigation', enableHighAccuracy: true, timeout: 15_000 },
  { name: 'high', enableHighAccuracy: true, timeout: 10_000 },
  { name: 'low', enableHighAccuracy: false, timeout: 5000 },
]

/** In milliseconds. An older remembered position isn't used, since the user may have moved meanwhile. */
const memory = 5 * 60_000

/** How long to wait for the first position. */
const patience = 30_000

/** Positions vary a little even when the phone is at rest, so moves of fewer metres than this are ignored. */
const shortestStep = 5

/** Finds out where the phone is. */
export const DeviceLocation = {
  async checkPermission(): Promise<LocationPermission> {
    const status = await navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined)
    return status?.state === 'granted' ? 'granted' : status?.state === 'denied' ? 'deniedForever' : 'denied'
  },

  /** Asks for the permission by reading the position: that is when browsers ask the user. */
  async requestPermission(): Promise<LocationPermission> {
    // The timeout begins after the user's answer. With 0 the browser would not wait for the answer.
    const failure = await position({ maximumAge: Number.POSITIVE_INFINITY, timeout: 1000 }).then(
      () => undefined,
      (error: unknown) => error,
    )
    if (!(failure instanceof LocationFailure && failure.reason === 'refused')) return 'granted'
    const permission = await DeviceLocation.checkPermission()
    return permission === 'granted' ? 'denied' : permission
  },

  /** The position that the phone remembers, without a new search; `undefined` when it has none of late. */
  getLastKnownPosition: (): Promise<PositionFix | undefined> =>
    position({ maximumAge: memory, timeout: 0 }).catch(() => undefined),

  /**
   * Searches with less and less accuracy, and raises the last failure. Its reason "off" means that the location service
   * is off.
   */
  async getCurrentPosition(words: string): Promise<PositionFix> {
    let failure: unknown
    for (const { name, ...options } of tries) {
      try {
        return await position({ ...options, maximumAge: 0 })
      } catch (error) {
        log(`${words}: ${name} failed: ${errorText(error)}`)
        failure = error
      }
    }
    throw failure
  },

  /**
   * Calls `onFix` after each move, until the returned function is called. If no position comes at all, it calls
   * `onFailure` once and ends by itself.
   */
  watchPosition(onFix: (fix: PositionFix) => void, onFailure: (failure: LocationFailure) => void): () => void {
    let last: PositionFix | undefined
    const end = () => navigator.geolocation.clearWatch(watch)
    const watch = navigator.geolocation.watchPosition(
      (found) => {
        const fix = fixOf(found)
        if (last && haversineDistance(last, fix) < shortestStep) return
        last = fix
        onFix(fix)
      },
      (error) => {
        // The signal is only lost for a while, as in a tunnel.
        if (last) return
        end()
        onFailure(LocationFailure.of(error))
      },
      { enableHighAccuracy: true, maximumAge: 0, timeout: patience },
    )
    return end
  },
}

const position = (options: PositionOptions) =>
  new Promise<PositionFix>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      (found) => resolve(fixOf(found)),
      (error) => reject(LocationFailure.of(error)),
      options,
    ),
  )

const fixOf = ({ coords: { latitude, longitude, accuracy, heading, speed } }: GeolocationPosition): PositionFix => ({
  latitude,
  longitude,
  accuracy,
  heading,
  speed,
})
