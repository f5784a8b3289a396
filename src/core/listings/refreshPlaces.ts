import type { Store } from '../backend/session.ts'
import { bookingControllerCell } from '../bookings/BookingController.ts'
import { busyDaysControllerCell, isTodayKnownCell } from '../houses/BusyDaysController.ts'
import { knownOwnListingsCell } from '../houses/OwnListingsController.ts'
import { refreshOwnerData } from '../houses/refreshOwnerData.ts'
import { currentUserIdCell } from '../people/AuthController.ts'

/**
 * Reads all that tells whether an owner's plan has room. Returns false when a part is missing: the places would then be
 * counted wrongly.
 */
export async function refreshPlaces(store: Store): Promise<boolean> {
  const userId = store.get(currentUserIdCell)
  if (!userId) return false
  const [bookings] = await Promise.all([
    store.get(bookingControllerCell).reload(userId),
    store.get(busyDaysControllerCell).refreshToday({ force: true }),
    refreshOwnerData(store),
  ])
  return bookings.isComplete && store.get(isTodayKnownCell)() && store.get(knownOwnListingsCell).reading === 'done'
}
