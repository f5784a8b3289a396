import { failureText } from '../../core/backend/failureText.ts'
import type { Store } from '../../core/backend/session.ts'
import { rollbackBookingDecision } from '../../core/bookings/rollbackBookingDecision.ts'
import { showErrorSnackBar, showSuccessSnackBar } from '../messages/snackBars.ts'
import { tellOnceDecided } from './tellOnceDecided.ts'

/** Takes the acceptance of a booking back, and tells the owner how that ended. */
export async function rollbackBookingFromUi(store: Store, id: string, success = 'تم التراجع عن القبول'): Promise<void> {
  try {
    await rollbackBookingDecision(store, id)
    showSuccessSnackBar(success, 'var(--warning)')
  } catch (error) {
    showErrorSnackBar(`فشل التراجع: ${failureText(error)}`)
    tellOnceDecided(store, { kind: 'rollback', bookingId: id })
  }
}
