import { atom } from 'jotai/vanilla'
import { text } from '../backend/row.ts'
import { clientCell, type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { watchTable } from '../backend/watchTable.ts'
import { chatControllerCell } from '../chat/ChatController.ts'
import { whileSignedIn } from '../people/whileSignedIn.ts'
import { bookingControllerCell, bookingsCell } from './BookingController.ts'

/**
 * While this is watched, the user's bookings follow each change, whoever made it, and so does what the chats say of them.
 * They are also read when the user comes back to the app: a phone tells a sleeping page nothing.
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
    // The start of the app still has all this before it.
    if (!bookings.hasBegun) return
    void bookings.catchUp(userId)
    void store.get(chatControllerCell).reloadRooms(userId)
  }
  const comeBack = () => {
    if (!page?.hidden) catchUp()
  }
  const { stop } = watchTable({
    client: store.get(clientCell),
    table: 'bookings',
    filter: [`guest_id=eq.${userId}`, `owner_id=eq.${userId}`],
    isKnown: (key) => store.get(bookingsCell).some(({ id }) => id === text(key.id)),
    catchUp,
    ended: store.get(sessionEndCell),
  })
  page?.addEventListener('visibilitychange', comeBack)
  return () => {
    stop()
    page?.removeEventListener('visibilitychange', comeBack)
  }
}
