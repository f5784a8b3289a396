import { failureText } from '../../core/backend/failureText.ts'
import type { Store } from '../../core/backend/session.ts'
import type { Booking } from '../../core/bookings/Booking.ts'
import { rejectBooking } from '../../core/bookings/rejectBooking.ts'
import { showErrorSnackBar, showSuccessSnackBar } from '../messages/snackBars.ts'
import { endingText } from './endingText.ts'

/**
 * Refuses a request, and tells the owner how that ended. The guest reads the reason. Returns true if nothing is left to
 * refuse: the owner may also have accepted the request on another phone.
 */
export async function rejectBookingFromUi(store: Store, { id, guestName }: Booking, reason: string): Promise<boolean> {
  try {
    const ending = await rejectBooking(store, id, reason, { onlyRequest: true })
    if (ending === 'own') showSuccessSnackBar(`تم إرسال سبب الرفض إلى ${guestName}`, 'var(--warning)')
    else showErrorSnackBar(endingText(store, id) ?? 'فشل رفض الحجز')
    return true
  } catch (error) {
    showErrorSnackBar(`فشل رفض الحجز: ${failureText(error)}`)
    return false
  }
}
