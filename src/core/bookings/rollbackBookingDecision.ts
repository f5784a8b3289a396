import type { Store } from '../backend/session.ts'
import { AppError } from '../tools/AppError.ts'
import type { Booking } from './Booking.ts'
import { decideBooking } from './decideBooking.ts'
import { bookingServiceCell } from './SupabaseBookingService.ts'

const message = 'تم التراجع عن قرار الحجز. سيتم مراجعة الطلب مرة أخرى.'

const isTakenBack = ({ status, acceptedAt }: Booking) => status === 'pending' && acceptedAt !== null

/**
 * Makes an accepted booking a request again, for its owner. Raises when the booking has not become one, and when it has
 * always been one.
 */
export async function rollbackBookingDecision(store: Store, id: string): Promise<void> {
  const { booking } = await decideBooking(store, id, {
    kind: 'rollback',
    send: () => store.get(bookingServiceCell).rollbackBookingStatus(id),
    hasArrived: isTakenBack,
    newsOf: ({ guestId, ownerId }) => ({
      text: '🔄 تم التراجع عن قرار الحجز. رقم الهاتف لم يعد متاحاً.',
      notices: [guestId, ownerId].map((userId) => ({ userId, type: 'rollback', message })),
    }),
  })
  if (!booking) throw new AppError('لم يتم العثور على الحجز')
  if (!isTakenBack(booking)) throw new AppError('هذا الحجز غير مقبول بعد')
}
