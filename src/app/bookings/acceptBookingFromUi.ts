import { failureText } from '../../core/backend/failureText.ts'
import type { Store } from '../../core/backend/session.ts'
import { acceptBooking } from '../../core/bookings/acceptBooking.ts'
import { showErrorSnackBar, showSuccessSnackBar } from '../messages/snackBars.ts'
import { endingText } from './endingText.ts'
import { tellOnceDecided } from './tellOnceDecided.ts'

/** Accepts a request, and tells the owner how that ended. `refusal` is the message when its days are taken. */
export async function acceptBookingFromUi(
  store: Store,
  id: string,
  refusal = 'لا يمكن قبول هذا الحجز — التواريخ محجوزة بالفعل',
): Promise<void> {
  try {
    if (await acceptBooking(store, id)) showSuccessSnackBar('تم قبول الحجز!')
    else showErrorSnackBar(endingText(store, id) ?? refusal)
  } catch (error) {
    showErrorSnackBar(`فشل قبول الحجز: ${failureText(error)}`)
    tellOnceDecided(store, { kind: 'accept', bookingId: id })
  }
}
