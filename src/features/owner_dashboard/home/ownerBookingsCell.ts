import { atom } from 'jotai/vanilla'
import { knownBookingsCell } from '../../../core/bookings/BookingController.ts'
import { currentUserIdCell } from '../../../core/people/AuthController.ts'

/** The requests and accepted stays in the signed-in owner's houses; none until they have been read. */
export const ownerBookingsCell = atom((get) => {
  const ownerId = get(currentUserIdCell)
  const own = get(knownBookingsCell).value?.filter((booking) => booking.ownerId === ownerId)
  return {
    pending: own?.filter(({ status }) => status === 'pending'),
    accepted: own?.filter(({ status }) => status === 'active'),
  }
})
