import { currentUserCell } from '../state/AuthController.ts'
import { bookingControllerCell } from '../state/BookingController.ts'
import { houseControllerCell } from '../state/HouseController.ts'
import type { Store } from '../state/session.ts'

/** What a guest's pull on his bookings brings up to date. */
export async function refreshClientBookings(store: Store): Promise<void> {
  const user = store.get(currentUserCell)
  await Promise.all([
    user && store.get(bookingControllerCell).refreshBookings(user.id),
    store.get(houseControllerCell).refreshHouses({ force: true }),
  ])
}
