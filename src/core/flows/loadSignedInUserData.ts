import { attempt } from '../attempt.ts'
import type { AppUser } from '../records/AppUser.ts'
import { bookingControllerCell } from '../state/BookingController.ts'
import { chatControllerCell } from '../state/ChatController.ts'
import { houseControllerCell } from '../state/HouseController.ts'
import { planControllerCell } from '../state/PlanController.ts'
import { type Store, sessionEndCell } from '../state/session.ts'

/**
 * Loads what a signed-in user works with: one after the other, so that a slow network serves the first things first.
 * What fails is left to the next refresh.
 */
export async function loadSignedInUserData(store: Store, user: AppUser): Promise<void> {
  const houses = store.get(houseControllerCell)
  const steps: [name: string, step: () => Promise<unknown>][] = [
    ['loadHouses', () => houses.loadHouses()],
    ['refreshBookings', () => store.get(bookingControllerCell).refreshBookings(user.id)],
    ['reloadRooms', () => store.get(chatControllerCell).reloadRooms(user.id)],
    ['loadRenterPlansFromDB', () => store.get(planControllerCell).loadRenterPlansFromDB({ force: true })],
  ]
  for (const [name, step] of steps) {
    if (store.get(sessionEndCell).aborted) return
    await attempt(`[AppInitializer] Deferred: ${name} failed: `, step)
  }
}
