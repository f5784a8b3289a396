import type { Store } from '../backend/session.ts'
import { houseControllerCell } from '../houses/HouseController.ts'
import { currentUserCell } from '../people/AuthController.ts'
import { bookingControllerCell } from './BookingController.ts'

/** What a guest's pull on his bookings brings up to date. */
export async function refreshClientBookings(store: Store): Promise<void> {
  const user = store.get(currentUserCell)
  await Promise.all([
    user && store.get(bookingControllerCell).refreshBookings(user.id),
    store.get(houseControllerCell).refreshHouses({ force: true }),
  ])
}
