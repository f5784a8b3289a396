import type { Store } from '../backend/session.ts'
import { chatControllerCell } from '../chat/ChatController.ts'
import { refreshOwnerData } from '../houses/refreshOwnerData.ts'
import { currentUserCell } from '../people/AuthController.ts'
import { bookingControllerCell } from './BookingController.ts'

/** What an owner's pull on his home brings up to date. */
export async function refreshOwnerDashboard(store: Store): Promise<void> {
  const user = store.get(currentUserCell)
  if (!user) return
  await Promise.all([
    refreshOwnerData(store),
    store.get(bookingControllerCell).refreshBookings(user.id),
    store.get(chatControllerCell).reloadRooms(user.id),
  ])
}
