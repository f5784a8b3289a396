import { atom } from 'jotai/vanilla'
import { clientCell, type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { watchTable } from '../backend/watchTable.ts'
import { chatControllerCell } from '../chat/ChatController.ts'
import { todayCell } from '../device/todayCell.ts'
import { whileSignedIn } from '../people/whileSignedIn.ts'
import { bookingControllerCell } from './BookingController.ts'
import { finishRequests } from './createBooking.ts'
import { finishDecisions } from './decideBooking.ts'

/**
 * While this is watched, the user's bookings and their status in the chats are read after each change. They are also
 * read when the user comes back to the app, since a sleeping page hears of no change, and when the day changes: with it
 * requests expire, and guests have left. Requests and decisions of which the other side has not heard are finished
 * first.
 */
export const bookingWatcherCell = atom(
  () => undefined,
  (get) => {
    const store = get(storeCell)
    return whileSignedIn(store, (userId) => follow(store, userId))
  },
)
bookingWatcherCell.onMount = (watch) => watch()

function follow(store: Store, userId: string): () => void {
  const page = globalThis.document
  const catchUp = () => {
    const bookings = store.get(bookingControllerCell)
    // Before that, nothing is missed: the start of the app will read all this anyway.
    if (!bookings.hasBegun) return
    void bookings.catchUp(userId)
    void store.get(chatControllerCell).reloadRooms(userId)
  }
  const comeBack = () => {
    if (!page?.hidden) catchUp()
  }
  finishDecisions(store)
  finishRequests(store, userId)
  const { stop } = watchTable({
    client: store.get(clientCell),
    table: 'bookings',
    filter: [`guest_id=eq.${userId}`, `owner_id=eq.${userId}`],
    catchUp,
    ended: store.get(sessionEndCell),
  })
  const leaveDay = store.sub(todayCell, catchUp)
  page?.addEventListener('visibilitychange', comeBack)
  return () => {
    stop()
    leaveDay()
    page?.removeEventListener('visibilitychange', comeBack)
  }
}
