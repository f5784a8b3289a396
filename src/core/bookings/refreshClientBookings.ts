import type { Store } from '../backend/session.ts'
import { feedControllerCell } from '../houses/FeedController.ts'
import { currentUserCell } from '../people/AuthController.ts'
import { bookingControllerCell } from './BookingController.ts'

/** Call when a guest pulls the list of bookings down. */
export async function refreshClientBookings(store: Store): Promise<void> {
  const user = store.get(currentUserCell)
  await Promise.all([
    user && store.get(bookingControllerCell).refreshBookings(user.id),
    store.get(feedControllerCell).refreshAtStart(),
  ])
}
