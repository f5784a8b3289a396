import { failureText } from '../../core/backend/failureText.ts'
import type { Store } from '../../core/backend/session.ts'
import type { Booking } from '../../core/bookings/Booking.ts'
import { rejectBooking } from '../../core/bookings/rejectBooking.ts'
import { showErrorSnackBar, showSuccessSnackBar } from '../messages/snackBars.ts'
import { endingText } from './endingText.ts'
import { tellOnceDecided } from './tellOnceDecided.ts'

/**
 * Refuses a request, and tells the owner how that ended. The guest reads the reason. Calls `onEnd` once nothing is left
 * to refuse: the owner may also have accepted the request on another phone. After a lost answer that may be later.
 */
export async function rejectBookingFromUi(
  store: Store,
  { id, guestName }: Booking,
  reason: string,
  onEnd: () => void = () => {},
): Promise<void> {
  try {
    const ending = await rejectBooking(store, id, reason, { onlyRequest: true })
    if (ending === 'own') showSuccessSnackBar(`تم إرسال سبب الرفض إلى ${guestName}`, 'var(--warning)')
    else showErrorSnackBar(endingText(store, id) ?? 'فشل رفض الحجز')
    onEnd()
  } catch (error) {
    showErrorSnackBar(`فشل رفض الحجز: ${failureText(error)}`)
    tellOnceDecided(store, { kind: 'refuse', bookingId: id }, onEnd)
  }
}
