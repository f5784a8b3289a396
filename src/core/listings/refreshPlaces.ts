import type { Store } from '../backend/session.ts'
import { bookingControllerCell } from '../bookings/BookingController.ts'
import { knownOwnListingsCell } from '../houses/OwnListingsController.ts'
import { refreshOwnerData } from '../houses/refreshOwnerData.ts'
import { currentUserIdCell } from '../people/AuthController.ts'

/**
 * Brings up to date what tells whether an owner's plan has room. Answers whether all of it was read: counted by half of
 * it, a full plan has room, and one with room is full.
 */
export async function refreshPlaces(store: Store): Promise<boolean> {
  const userId = store.get(currentUserIdCell)
  if (!userId) return false
  const [bookings] = await Promise.all([store.get(bookingControllerCell).reload(userId), refreshOwnerData(store)])
  return bookings.isComplete && store.get(knownOwnListingsCell).reading === 'done'
}
