import { failureText, isSilence } from '../backend/failureText.ts'
import { NoConnectionError, needNetwork } from '../backend/needNetwork.ts'
import type { Store } from '../backend/session.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { checkInBooking } from './checkInBooking.ts'
import { QrCheckResult } from './QrCheckResult.ts'
import { validateQRCode } from './validateQRCode.ts'

/** Checks the signed-in user in with the text of a scanned code, or returns why that is not possible. */
export async function scanCode(store: Store, text: string): Promise<QrCheckResult> {
  if (!store.get(currentUserIdCell)) return QrCheckResult.failure('يرجى تسجيل الدخول أولاً')
  try {
    needNetwork()
    const result = await validateQRCode(store, text)
    if (result.valid) await checkInBooking(store, result.booking)
    return result
  } catch (error) {
    log(`QR: Error processing scan: ${errorText(error)}`)
    const isUnreachable = error instanceof NoConnectionError || isSilence(error)
    return QrCheckResult.unanswered(
      isUnreachable ? new NoConnectionError().message : `فشل تأكيد الحجز — ${failureText(error)}`,
    )
  }
}
