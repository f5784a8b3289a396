import { needNetwork } from '../backend/needNetwork.ts'
import { isOverlap, isRefusal } from '../backend/refusals.ts'
import type { Store } from '../backend/session.ts'
import { AppError } from '../tools/AppError.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import type { Booking } from './Booking.ts'
import { bookingControllerCell } from './BookingController.ts'
import { BookingStatus } from './BookingStatus.ts'
import { decisionsCell } from './decisionsCell.ts'
import { followDecision } from './followDecision.ts'
import { bookingServiceCell } from './SupabaseBookingService.ts'

const name = '[BookingController.acceptBooking]'

/**
 * Accepts a request. Returns true when the booking is accepted, also by an earlier try; notices and chat follow in the
 * background. Returns false when the request has ended, or when its days are taken. Raises when the backend gave no
 * answer or an error.
 */
export function acceptBooking(store: Store, id: string): Promise<boolean> {
  const decision = `accept ${id}`
  return store.get(decisionsCell).once(decision, async () => {
    try {
      return await accept(store, id, decision)
    } catch (error) {
      log(`${name} Error: ${errorText(error)}`)
      if (isOverlap(error)) return false
      throw error
    }
  })
}

async function accept(store: Store, id: string, decision: string): Promise<boolean> {
  needNetwork()
  const { unanswered } = store.get(decisionsCell)
  const service = store.get(bookingServiceCell)
  // Accepting twice does no harm, so the request is sent again when no answer came.
  const accepted = await service.acceptBookingWithQR(id).catch((error) => {
    if (isRefusal(error)) throw error
    unanswered.add(decision)
    return service.acceptBookingWithQR(id)
  })
  const booking = accepted ?? (await service.getBookingById(id))
  if (!booking) {
    log(`${name} Booking ${id} still not found after refresh`)
    return false
  }
  store.get(bookingControllerCell).show(booking)
  if (booking.status === 'pending') throw new AppError('لا يسمح حسابك بذلك الآن')
  if (!BookingStatus.isHeld(booking.status)) {
    log(`${name} Booking ${id} is ${booking.status} — cannot accept`)
    return false
  }
  if (accepted || unanswered.has(decision)) follow(store, booking)
  else log(`${name} Booking ${id} already ${booking.status} — skipping`)
  unanswered.delete(decision)
  return true
}

function follow(store: Store, booking: Booking): void {
  void store.get(bookingServiceCell).handOutCode(booking)
  void followDecision(store, booking, 'accept', '✅ تم قبول الحجز! رمز QR جاهز لتسجيل الدخول.')
}
