import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell } from '../backend/session.ts'
import { chatControllerCell } from '../chat/ChatController.ts'
import { knownOwnListingsCell } from '../houses/OwnListingsController.ts'
import { refreshOwnerData } from '../houses/refreshOwnerData.ts'
import type { AppUser } from '../people/AppUser.ts'
import { currentUserCell } from '../people/AuthController.ts'
import { elapsedSince } from '../tools/elapsedSince.ts'
import { bookingControllerCell, knownBookingsCell } from './BookingController.ts'

/** When the last refresh began. A failed one doesn't count. */
const refreshedAtCell = atom(Number.NEGATIVE_INFINITY)
const freshFor = 30_000

/** Call when an owner pulls the home page down. */
export async function refreshOwnerDashboard(store: Store, { force = false } = {}): Promise<void> {
  await refresh(store, ({ id }) => [
    refreshOwnerData(store),
    store.get(bookingControllerCell).refreshBookings(id, { force }),
    store.get(chatControllerCell).reloadRooms(id),
  ])
}

/**
 * Call when an owner opens the home page or comes back to it. Does nothing within 30 s of the last refresh, and skips
 * what was read a moment ago, since the app's start reads the same.
 */
export async function refreshAgedDashboard(store: Store): Promise<void> {
  if (elapsedSince(store.get(refreshedAtCell)) < freshFor) return
  await refresh(store, ({ id }) => [
    refreshOwnerData(store, { force: false }),
    store.get(bookingControllerCell).refreshBookings(id),
    store.get(chatControllerCell).refreshRooms(id),
  ])
}

async function refresh(store: Store, steps: (user: AppUser) => Promise<void>[]): Promise<void> {
  const user = store.get(currentUserCell)
  if (!user) return
  store.set(refreshedAtCell, Date.now())
  await Promise.all(steps(user))
  if (store.get(sessionEndCell).aborted) return
  const readings = [store.get(knownOwnListingsCell).reading, store.get(knownBookingsCell).reading]
  if (readings.includes('failed')) store.set(refreshedAtCell, Number.NEGATIVE_INFINITY)
}
