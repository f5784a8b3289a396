/*
 * Reloads the owner's data, bookings and chat rooms side by side for the signed-in user.
 */
import { currentUserCell } from '../state/AuthController.ts'
import { bookingControllerCell } from '../state/BookingController.ts'
import { chatControllerCell } from '../state/ChatController.ts'
import type { Store } from '../state/session.ts'
import { refreshOwnerData } from './refreshOwnerData.ts'

/** What an owner's pull on his home brings up to date. */
export async function refreshOwnerDashboard(store: Store): Promise<void> {
  const user = store.get(currentUserCell)
  // Signed out, there is no id to load by, so nothing is refreshed.
  if (!user) return
  // Settles with the slowest of the three; a rejection ends the wait early, but the others run on.
  await Promise.all([
    refreshOwnerData(store),
    store.get(bookingControllerCell).refreshBookings(user.id),
    store.get(chatControllerCell).reloadRooms(user.id),
  ])
}
