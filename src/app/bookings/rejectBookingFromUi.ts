import { failureText } from '../../core/backend/failureText.ts'
import type { Store } from '../../core/backend/session.ts'
import { rejectBooking } from '../../core/bookings/rejectBooking.ts'
import { showErrorSnackBar, showSuccessSnackBar } from '../messages/snackBars.ts'

interface Refusal {
  /** The reason that the guest gets to read. */
  reason?: string
  /** The message to the owner when it is done. */
  success?: string
  /** The message when the request could not be refused because it had ended in another way. */
  failure?: string
  color?: string
}

/** Refuses a booking, and tells the owner how that ended. Returns whether the booking is refused. */
export async function rejectBookingFromUi(
  store: Store,
  id: string,
  { reason, success = 'تم رفض الحجز', failure = 'فشل رفض الحجز', color = 'var(--warning)' }: Refusal = {},
): Promise<boolean> {
  try {
    const isRefused = await rejectBooking(store, id, reason)
    if (isRefused) showSuccessSnackBar(success, color)
    else showErrorSnackBar(failure)
    return isRefused
  } catch (error) {
    showErrorSnackBar(`فشل رفض الحجز: ${failureText(error)}`)
    return false
  }
}
