import { DeviceLocation } from '../../../core/maps/location/DeviceLocation.ts'
import { LocationFailure } from '../../../core/maps/location/LocationFailure.ts'
import type { PositionFix } from '../../../core/maps/location/PositionFix.ts'

/** Why the user's position is not known. */
export type LocationTrouble = LocationFailure['reason'] | 'refusedForGood'

type Located = { readonly fix: PositionFix; readonly isNew: boolean } | { readonly trouble: LocationTrouble }

/**
 * Asks for the permission if necessary, and finds the phone's position. `onLastKnown` first gets the one that the phone
 * remembers.
 */
export async function locateUser(words: string, onLastKnown: (fix: PositionFix) => void): Promise<Located> {
  let permission = await DeviceLocation.checkPermission()
  if (permission === 'denied') permission = await DeviceLocation.requestPermission()
  if (permission !== 'granted') return { trouble: permission === 'denied' ? 'refused' : 'refusedForGood' }

  const lastKnown = await DeviceLocation.getLastKnownPosition()
  if (lastKnown) onLastKnown(lastKnown)
  try {
    return { fix: await DeviceLocation.getCurrentPosition(words), isNew: true }
  } catch (error) {
    const trouble = error instanceof LocationFailure ? error.reason : 'late'
    return lastKnown && trouble === 'late' ? { fix: lastKnown, isNew: false } : { trouble }
  }
}
