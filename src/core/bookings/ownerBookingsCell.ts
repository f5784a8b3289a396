import { atom } from 'jotai/vanilla'
import { currentUserIdCell } from '../people/AuthController.ts'
import { knownBookingsCell } from './BookingController.ts'
import type { BookingStatus } from './BookingStatus.ts'

/** Which of an owner's lists shows a booking. A guest who has arrived is no longer expected. */
const lists: Readonly<Record<BookingStatus, 'pending' | 'accepted' | undefined>> = {
  pending: 'pending',
  active: 'accepted',
  checkedIn: undefined,
  completed: undefined,
  refused: undefined,
  cancelled: undefined,
  expired: undefined,
}

/** The requests and accepted stays in the signed-in owner's houses; `undefined` until they have been read. */
export const ownerBookingsCell = atom((get) => {
  const ownerId = get(currentUserIdCell)
  const own = get(knownBookingsCell).value?.filter((booking) => booking.ownerId === ownerId)
  return {
    pending: own?.filter(({ status }) => lists[status] === 'pending'),
    accepted: own?.filter(({ status }) => lists[status] === 'accepted'),
  }
})
