import type { PaymentMethod } from '../../../core/plans/SubscriptionRequest.ts'
import { AppError } from '../../../core/tools/AppError.ts'
import { type PaymentFieldName, transferMethods } from './transferMethods.ts'

/** What the payer tells of a transfer. Each method reads only its own fields; the others keep what they hold. */
export interface PaymentForm extends Readonly<Record<PaymentFieldName, string>> {
  readonly method: PaymentMethod
  readonly screenshot: Blob | undefined
  /** Where the screenshot lies since an earlier try. */
  readonly screenshotUrl: string | undefined
}

export const emptyPaymentForm: PaymentForm = {
  method: 'ccp',
  payerName: '',
  paymentDate: '',
  baridiMobNumber: '',
  baridiMobAccountName: '',
  screenshot: undefined,
  screenshotUrl: undefined,
}

/** Raises what the payer has forgotten. */
export function checkPaymentForm(form: PaymentForm): void {
  const { fields, screenshot } = transferMethods[form.method]
  for (const { name, missing } of fields) if (!form[name].trim()) throw new AppError(missing)
  if (screenshot.missing && !form.screenshot) throw new AppError(screenshot.missing)
}
