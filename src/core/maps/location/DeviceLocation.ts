import { errorText } from '../../tools/attempt.ts'
import { log } from '../../tools/log.ts'
import { haversineDistance } from '../haversineDistance.ts'
import { LocationFailure } from './LocationFailure.ts'
import type { PositionFix } from './PositionFix.ts'

/** What the user allows. "denied" may still be asked for, "deniedForever" only he can change in his settings. */
export type LocationPermission = 'granted' | 'denied' | 'deniedForever'

const tries = [
  { name: 'bestForNavigation', enableHighAccuracy: true, timeout: 15_000 },
  { name: 'high', enableHighAccuracy: true, timeout: 10_000 },
  { name: 'low', enableHighAccuracy: false, timeout: 5000 },
]

/** How long a stream may bring nothing at its beginning. */
const patience = 30_000

/** A phone at rest trembles: shorter steps than these metres are none. */
const shortestStep = 5

/** Where the phone is. */
export const DeviceLocation = {
  async checkPermission(): Promise<LocationPermission> {
    const status = await navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined)
    return status?.state === 'granted' ? 'granted' : status?.state === 'denied' ? 'deniedForever' : 'denied'
  },

  /** A browser asks the user when a page first wants to know the position. */
  async requestPermission(): Promise<LocationPermission> {
    // Its clock begins with the user's answer; without any time it would not wait for that.
    const failure = await position({ maximumAge: Number.POSITIVE_INFINITY, timeout: 1000 }).then(
      () => undefined,
      (error: unknown) => error,
    )
    if (!(failure instanceof LocationFailure && failure.reason === 'refused')) return 'granted'
    const permission = await DeviceLocation.checkPermission()
    return permission === 'granted' ? 'denied' : permission
  },

  /** What the phone knows without looking; none when it knows nothing. */
  getLastKnownPosition: (): Promise<PositionFix | undefined> =>
    position({ maximumAge: Number.POSITIVE_INFINITY, timeout: 0 }).catch(() => undefined),

  /** Looks with less and less accuracy. The last failure is raised: "off" says that the phone's location service is off. */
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
   * Tells each step that the phone takes, until the given end is called. When nothing comes at all it tells why, once,
   * and has ended by itself.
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
        // A tunnel ends by itself.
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
