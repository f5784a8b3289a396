import { isOverlap, isSaidToUser } from '../backend/refusals.ts'
import type { Store } from '../backend/session.ts'
import { AppError } from '../tools/AppError.ts'
import { log } from '../tools/log.ts'
import { bookingControllerCell } from './BookingController.ts'
import { BookingStatus } from './BookingStatus.ts'
import { decideBooking } from './decideBooking.ts'

const name = '[BookingController.acceptBooking]'

/**
 * Accepts a request. Returns true when the booking is accepted, also by an earlier try; notices and chat follow in the
 * background. Returns false when the request has ended, or when its days are taken. Raises when the backend gave no
 * answer or an error.
 */
export async function acceptBooking(store: Store, bookingId: string): Promise<boolean> {
  const outcome = await decideBooking(store, { kind: 'accept', bookingId }).catch((error) => {
    if (isOverlap(error)) return undefined
    // The day of arrival may be over, even if this phone's clock is slow. The database lets only such requests expire.
    if (isSaidToUser(error)) void store.get(bookingControllerCell).expire(bookingId)
    throw error
  })
  if (!outcome) return false
  const { booking } = outcome
  if (!booking) {
    log(`${name} Booking ${bookingId} still not found after refresh`)
    return false
  }
  if (booking.status === 'pending') throw new AppError('لا يسمح حسابك بذلك الآن')
  if (BookingStatus.isHeld(booking.status)) return true
  log(`${name} Booking ${bookingId} is ${booking.status} — cannot accept`)
  return false
}
