import { isRefusal } from '../backend/refusals.ts'
import { type Store, sessionEndCell } from '../backend/session.ts'
import { currentUserCell } from '../people/AuthController.ts'
import { userServiceCell } from '../people/SupabaseUserService.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { Booking } from './Booking.ts'
import { bookingControllerCell, bookingsCell } from './BookingController.ts'
import { BookingStatus } from './BookingStatus.ts'
import { decisionsCell } from './decisionsCell.ts'
import { followDecision } from './followDecision.ts'
import { bookingServiceCell } from './SupabaseBookingService.ts'

const name = '[BookingController.acceptBooking]'

/**
 * Accepts a request. True once it stands as accepted, whoever did it; what follows from it goes on behind. False when
 * the request is over, when its days are taken, and when the backend could not be reached.
 */
export function acceptBooking(store: Store, id: string): Promise<boolean> {
  const decision = `accept ${id}`
  return store.get(decisionsCell).once(decision, () => accept(store, id, decision))
}

async function accept(store: Store, id: string, decision: string): Promise<boolean> {
  const { unanswered } = store.get(decisionsCell)
  const booking = await findPresent(store, id)
  if (!booking || store.get(sessionEndCell).aborted) return false

  const { status, houseId, guestId } = booking
  if (BookingStatus.isHeld(status) && !unanswered.has(decision)) {
    log(`${name} Booking ${id} already ${status} — skipping`)
    return true
  }
  if (BookingStatus.isFinal(status)) {
    const reason =
      status === 'completed' ? 'already completed — was auto-completed by pg_cron' : `is ${status} — cannot accept`
    log(`${name} Booking ${id} ${reason}`)
    return false
  }
  if (await isTaken(store, booking)) {
    log(`${name} Date conflict for house ${houseId} — already booked on those dates`)
    return false
  }

  const bookings = store.get(bookingControllerCell)
  const service = store.get(bookingServiceCell)
  try {
    // Accepting twice does no harm, so a lost answer is asked for again.
    const qrCode = await service.acceptBookingWithQR(booking).catch((error) => {
      if (isRefusal(error)) throw error
      return service.acceptBookingWithQR(booking)
    })
    unanswered.delete(decision)
    bookings.show({ ...booking, status: 'active', qrCode })
  } catch (error) {
    log(`${name} Error: ${errorText(error)}`)
    if (!isRefusal(error)) unanswered.add(decision)
    return false
  }
  void store.get(userServiceCell).incrementQrTotal(guestId)
  void followDecision(store, booking, 'accept', '✅ تم قبول الحجز! رمز QR جاهز لتسجيل الدخول.')
  return true
}

/** The booking as the backend has it now; without a network as the list shows it. */
async function findPresent(store: Store, id: string): Promise<Booking | undefined> {
  const listed = () => store.get(bookingsCell).find((booking) => booking.id === id)
  if (!listed()) log(`${name} Booking ${id} not found in local state, refreshing from DB...`)
  const user = store.get(currentUserCell)
  if (user) await store.get(bookingControllerCell).reload(user.id)

  const present =
    listed() ?? (await attempt(`${name} Refresh failed: `, () => store.get(bookingServiceCell).getBookingById(id)))
  if (!present) log(`${name} Booking ${id} still not found after refresh`)
  return present
}

async function isTaken(store: Store, booking: Booking): Promise<boolean> {
  const taken = await attempt(`${name} DB conflict check failed, falling back to local: `, () =>
    store.get(bookingServiceCell).hasActiveBookingConflict(booking),
  )
  return (
    taken ??
    store
      .get(bookingsCell)
      .some(
        (other) =>
          other.id !== booking.id &&
          other.houseId === booking.houseId &&
          BookingStatus.isHeld(other.status) &&
          Booking.overlap(booking, other),
      )
  )
}
