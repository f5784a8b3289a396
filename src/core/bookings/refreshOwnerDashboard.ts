import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell } from '../backend/session.ts'
import { chatControllerCell } from '../chat/ChatController.ts'
import { knownOwnListingsCell } from '../houses/OwnListingsController.ts'
import { refreshOwnerData } from '../houses/refreshOwnerData.ts'
import type { AppUser } from '../people/AppUser.ts'
import { currentUserCell } from '../people/AuthController.ts'
import { elapsedSince } from '../tools/elapsedSince.ts'
import { bookingControllerCell, knownBookingsCell } from './BookingController.ts'

/** When the last refresh began; one that failed holds back no other. */
const refreshedAtCell = atom(Number.NEGATIVE_INFINITY)
const freshFor = 30_000

/** What an owner's pull on his home brings up to date. */
export async function refreshOwnerDashboard(store: Store, { force = false } = {}): Promise<void> {
  await refresh(store, ({ id }) => [
    refreshOwnerData(store),
    store.get(bookingControllerCell).refreshBookings(id, { force }),
    store.get(chatControllerCell).reloadRooms(id),
  ])
}

/** The same for whoever comes to look, without what was read a moment ago: the app's start has begun to read it too. */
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
