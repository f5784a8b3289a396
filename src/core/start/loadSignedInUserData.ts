import { type Store, sessionEndCell } from '../backend/session.ts'
import { bookingControllerCell } from '../bookings/BookingController.ts'
import { chatControllerCell } from '../chat/ChatController.ts'
import { loadHouses } from '../houses/loadHouses.ts'
import type { AppUser } from '../people/AppUser.ts'
import { planControllerCell } from '../plans/PlanController.ts'
import { attempt } from '../tools/attempt.ts'

/**
 * Loads what a signed-in user works with, one thing after the other, so that on a slow network the most important comes
 * first. What fails is left to the next refresh.
 */
export async function loadSignedInUserData(store: Store, user: AppUser): Promise<void> {
  const steps: [name: string, step: () => Promise<unknown>][] = [
    ['loadHouses', () => loadHouses(store)],
    ['refreshBookings', () => store.get(bookingControllerCell).refreshBookings(user.id)],
    ['reloadRooms', () => store.get(chatControllerCell).refreshRooms(user.id)],
    ['loadRenterPlansFromDB', () => store.get(planControllerCell).loadRenterPlansFromDB()],
  ]
  for (const [name, step] of steps) {
    if (store.get(sessionEndCell).aborted) return
    await attempt(`[AppInitializer] Deferred: ${name} failed: `, step)
  }
}
