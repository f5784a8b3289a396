import { needNetwork } from '../backend/needNetwork.ts'
import { isRefusal } from '../backend/refusals.ts'
import type { Store } from '../backend/session.ts'
import { AppError } from '../tools/AppError.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import type { Booking } from './Booking.ts'
import { bookingControllerCell } from './BookingController.ts'
import { decisionsCell } from './decisionsCell.ts'
import { followDecision } from './followDecision.ts'
import { bookingServiceCell } from './SupabaseBookingService.ts'

const name = '[BookingController.rollbackBookingDecision]'

/** Makes an accepted booking a request again, for its owner. Raises when the booking is still accepted. */
export async function rollbackBookingDecision(store: Store, id: string): Promise<void> {
  const decision = `rollback ${id}`
  await store.get(decisionsCell).once(decision, async () => {
    void follow(store, await takeBack(store, id, decision))
    return true
  })
}

async function takeBack(store: Store, id: string, decision: string): Promise<Booking> {
  needNetwork()
  const { unanswered } = store.get(decisionsCell)
  const service = store.get(bookingServiceCell)
  let failure: unknown = new AppError('هذا الحجز غير مقبول بعد')
  const changed = await service.rollbackBookingStatus(id).catch((error) => {
    log(`${name} error: ${errorText(error)}`)
    if (isRefusal(error)) throw error
    unanswered.add(decision)
    failure = error
  })
  const booking = changed ?? (await service.getBookingById(id))
  if (!booking) throw new AppError('لم يتم العثور على الحجز')
  store.get(bookingControllerCell).show(booking)
  const hasArrived = booking.status === 'pending' && unanswered.has(decision)
  if (!changed && !hasArrived) throw failure
  unanswered.delete(decision)
  return booking
}

async function follow(store: Store, booking: Booking): Promise<void> {
  const { id, guestId, ownerId } = booking
  const service = store.get(bookingServiceCell)
  const message = 'تم التراجع عن قرار الحجز. سيتم مراجعة الطلب مرة أخرى.'
  const failure = '[SupabaseBookingService.rollbackBookingStatus] booking_notifications insert failed: '
  await Promise.all([
    followDecision(store, booking, 'rollback', '🔄 تم التراجع عن قرار الحجز. رقم الهاتف لم يعد متاحاً.'),
    ...[guestId, ownerId].map((userId) =>
      service.insertBookingNotification({ bookingId: id, userId, type: 'rollback', message }, failure),
    ),
  ])
}
