import { failureAfter } from '../../../core/backend/failureText.ts'
import type { Store } from '../../../core/backend/session.ts'
import { currentUserIdCell } from '../../../core/people/AuthController.ts'
import { paymentServiceCell } from '../../../core/pictures/PaymentService.ts'
import type { Plan } from '../../../core/plans/Plan.ts'
import { planPaymentServiceCell } from '../../../core/plans/SupabasePaymentService.ts'
import { AppError } from '../../../core/tools/AppError.ts'
import { errorText } from '../../../core/tools/attempt.ts'
import { log } from '../../../core/tools/log.ts'
import { plainDigits } from '../../../core/tools/readNumbers.ts'
import type { PaymentForm } from './PaymentForm.ts'
import { type PaymentFieldName, transferMethods } from './transferMethods.ts'

interface Payment {
  /** Of the request: a try whose answer was lost may have arrived. */
  readonly id: string
  readonly plan: Plan
  readonly form: PaymentForm
  /** Told where the screenshot lies, so that the next try need not upload it again. */
  readonly onUploaded: (screenshotUrl: string) => void
}

/** Sends the owner's request to the admins. Answers whether his screenshot came along, if he chose one. */
export async function sendPayment(store: Store, { id, plan, form, onUploaded }: Payment): Promise<boolean> {
  const userId = store.get(currentUserIdCell)
  const { fields, screenshot } = transferMethods[form.method]
  const told = (name: PaymentFieldName) => (fields.some((field) => field.name === name) ? form[name].trim() : null)
  const baridiMobNumber = told('baridiMobNumber')

  async function upload(picture: Blob): Promise<string | undefined> {
    try {
      const address = await store.get(paymentServiceCell).uploadPaymentScreenshot(picture, userId)
      log(`RenterPaymentScreen: Screenshot uploaded: ${address}`)
      onUploaded(address)
      return address
    } catch (error) {
      log(`RenterPaymentScreen: Screenshot upload failed: ${errorText(error)}`)
      if (screenshot.missing) throw new AppError('فشل رفع لقطة الشاشة — يرجى المحاولة مرة أخرى')
      return undefined
    }
  }

  const screenshotUrl = form.screenshotUrl ?? (form.screenshot && (await upload(form.screenshot)))
  await store.get(planPaymentServiceCell).submitSubscriptionRequest({
    id,
    userId,
    plan,
    paymentMethod: form.method,
    payerName: form.payerName.trim(),
    paymentDate: told('paymentDate'),
    baridiMobNumber: baridiMobNumber && plainDigits(baridiMobNumber),
    baridiMobAccountName: told('baridiMobAccountName'),
    screenshotUrl: screenshotUrl ?? null,
  })
  return !form.screenshot || !!screenshotUrl
}

/** What a failed try tells the owner. */
export const sendingFailure = (error: unknown): string => failureAfter('فشل إرسال طلب الدفع: ', error)
