import { failureText } from '../../core/backend/failureText.ts'
import type { Store } from '../../core/backend/session.ts'
import { rejectBooking } from '../../core/bookings/rejectBooking.ts'
import { showErrorSnackBar, showSuccessSnackBar } from '../messages/snackBars.ts'
import { endingText } from './endingText.ts'

interface Refusal {
  /** The reason that the guest gets to read. */
  reason?: string
  /** The message to the owner when it is done. */
  success?: string
  /** The message when the request could not be refused. */
  failure?: string
  color?: string
}

/**
 * Refuses a request, and tells the owner how that ended. Returns true if nothing is left to refuse: the owner may also
 * have accepted the request on another phone.
 */
export async function rejectBookingFromUi(
  store: Store,
  id: string,
  { reason, success = 'تم رفض الحجز', failure = 'فشل رفض الحجز', color = 'var(--warning)' }: Refusal = {},
): Promise<boolean> {
  try {
    const ending = await rejectBooking(store, id, reason, { onlyRequest: true })
    if (ending === 'own') showSuccessSnackBar(success, color)
    else showErrorSnackBar(endingText(store, id) ?? failure)
    return true
  } catch (error) {
    showErrorSnackBar(`فشل رفض الحجز: ${failureText(error)}`)
    return false
  }
}
