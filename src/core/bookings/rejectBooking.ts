import { needNetwork } from '../backend/needNetwork.ts'
import { isRefusal } from '../backend/refusals.ts'
import { type Store, sessionEndCell } from '../backend/session.ts'
import { currentUserCell } from '../people/AuthController.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import type { Booking } from './Booking.ts'
import { bookingControllerCell, bookingsCell } from './BookingController.ts'
import { BookingStatus } from './BookingStatus.ts'
import { decisionsCell } from './decisionsCell.ts'
import { followDecision } from './followDecision.ts'
import { bookingServiceCell } from './SupabaseBookingService.ts'

const name = '[BookingController.rejectBooking]'

/**
 * Ends a request or an accepted booking: its owner refuses it, its guest cancels it. Returns true when the booking is
 * refused or cancelled, also by the other side; notices and chat follow in the background. Returns false when it has
 * ended in another way. Raises when the backend has not answered, or does not allow it.
 */
export function rejectBooking(store: Store, id: string, reason = ''): Promise<boolean> {
  const decision = `reject ${id}`
  return store.get(decisionsCell).once(decision, () => reject(store, id, decision, reason))
}

async function reject(store: Store, id: string, decision: string, reason: string): Promise<boolean> {
  needNetwork()
  const { unanswered } = store.get(decisionsCell)
  const booking = await find(store, id)
  if (!booking || store.get(sessionEndCell).aborted) return false
  if (isOff(booking) && !unanswered.has(decision)) {
    log(`${name} Booking ${id} already ${booking.status} — skipping`)
    return true
  }

  const user = store.get(currentUserCell)
  const isGuest = user?.id === booking.guestId && user.id !== booking.ownerId
  const status = isGuest ? 'cancelled' : 'refused'
  const service = store.get(bookingServiceCell)
  const bookings = store.get(bookingControllerCell)
  try {
    await service.updateBookingStatus(id, status)
  } catch (error) {
    log(`${name} Error: ${errorText(error)}`)
    if (!isRefusal(error)) unanswered.add(decision)
    // The request may have arrived all the same, or the other side was faster.
    const present = await attempt(`${name} Error: `, () => service.getBookingById(id))
    if (present) bookings.show(present)
    if (!present || !isOff(present)) {
      if (present && BookingStatus.isFinal(present.status)) return false
      throw error
    }
    if (present.status !== status || !unanswered.has(decision)) return true
  }
  unanswered.delete(decision)
  bookings.show({ ...booking, status })
  void follow(store, booking, isGuest, reason)
  return true
}

const isOff = ({ status }: Booking) => status === 'refused' || status === 'cancelled'

async function find(store: Store, id: string): Promise<Booking | undefined> {
  const listed = store.get(bookingsCell).find((booking) => booking.id === id)
  if (listed) return listed
  log(`${name} Booking ${id} not in local state — fetching from DB`)
  const stored = await store.get(bookingServiceCell).getBookingById(id)
  if (!stored) log(`${name} Booking ${id} not found in DB either — aborting`)
  return stored
}

async function follow(store: Store, booking: Booking, isGuest: boolean, reason: string): Promise<void> {
  const { id, guestId, ownerId, houseTitle } = booking
  const service = store.get(bookingServiceCell)
  const text = isGuest ? '❌ ألغى العميل الحجز.' : '❌ تم رفض طلب الحجز.'
  await Promise.all([
    service.incrementUserBookingsCancelled(guestId),
    followDecision(store, booking, 'reject', reason ? `${text}\nالسبب: ${reason}` : text),
    service.insertBookingNotification(
      isGuest
        ? {
            bookingId: id,
            userId: ownerId,
            type: 'cancelled',
            message: `تم إلغاء حجز ${houseTitle} من طرف العميل.`,
          }
        : { bookingId: id, userId: guestId, type: 'refused', message: `تم رفض طلب حجزك لـ ${houseTitle}.` },
    ),
  ])
  await store.get(bookingControllerCell).putAway(id)
}
