import type { Store } from '../backend/session.ts'
import { AppError } from '../tools/AppError.ts'
import { decideBooking } from './decideBooking.ts'
import { decisionKinds } from './decisions.ts'

/**
 * Makes an accepted booking a request again, for its owner. Raises when the booking has not become one, and when it has
 * always been one.
 */
export async function rollbackBookingDecision(store: Store, bookingId: string): Promise<void> {
  const { booking } = await decideBooking(store, { kind: 'rollback', bookingId })
  if (!booking) throw new AppError('لم يتم العثور على الحجز')
  if (!decisionKinds.rollback.hasArrived(booking)) throw new AppError('هذا الحجز غير مقبول بعد')
}
