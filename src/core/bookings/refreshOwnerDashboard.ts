import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell } from '../backend/session.ts'
import { chatControllerCell } from '../chat/ChatController.ts'
import { knownOwnListingsCell } from '../houses/OwnListingsController.ts'
import { refreshOwnerData } from '../houses/refreshOwnerData.ts'
import { currentUserCell } from '../people/AuthController.ts'
import { elapsedSince } from '../tools/elapsedSince.ts'
import { bookingControllerCell, knownBookingsCell } from './BookingController.ts'

/** When the last refresh began; one that failed holds back no other. */
const refreshedAtCell = atom(Number.NEGATIVE_INFINITY)
const freshFor = 30_000

/** What an owner's pull on his home brings up to date. */
export async function refreshOwnerDashboard(store: Store, { force = false } = {}): Promise<void> {
  const user = store.get(currentUserCell)
  if (!user) return
  store.set(refreshedAtCell, Date.now())
  await Promise.all([
    refreshOwnerData(store),
    store.get(bookingControllerCell).refreshBookings(user.id, { force }),
    store.get(chatControllerCell).reloadRooms(user.id),
  ])
  if (store.get(sessionEndCell).aborted) return
  const readings = [store.get(knownOwnListingsCell).reading, store.get(knownBookingsCell).reading]
  if (readings.includes('failed')) store.set(refreshedAtCell, Number.NEGATIVE_INFINITY)
}

/** The same for whoever comes to look, unless all of it was read a moment ago. */
export async function refreshAgedDashboard(store: Store): Promise<void> {
  if (elapsedSince(store.get(refreshedAtCell)) >= freshFor) await refreshOwnerDashboard(store, { force: true })
}
