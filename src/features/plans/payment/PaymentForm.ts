import type { PaymentMethod, SubscriptionRequest } from '../../../core/plans/SubscriptionRequest.ts'
import { AppError } from '../../../core/tools/AppError.ts'
import { dayText } from '../../../core/tools/days.ts'
import { plainDigits } from '../../../core/tools/readNumbers.ts'
import { type PaymentFieldName, transferMethods } from './transferMethods.ts'

/**
 * What the payer tells of a transfer. Each method reads only its own fields; the others keep what they hold. From the
 * first try to send it on it waits for him until the request is stored: he has paid.
 */
export interface PaymentForm extends Readonly<Record<PaymentFieldName, string>> {
  /** Of the request, from the first try on: one whose answer was lost may have arrived. */
  readonly id: string
  readonly method: PaymentMethod
  readonly screenshot: Blob | undefined
  /** Where the screenshot lies since an earlier try. */
  readonly screenshotUrl: string | undefined
}

export const emptyPaymentForm: PaymentForm = {
  id: '',
  method: 'ccp',
  payerName: '',
  paymentDate: '',
  baridiMobNumber: '',
  baridiMobAccountName: '',
  screenshot: undefined,
  screenshotUrl: undefined,
}

/** Turns the form of an accepted payment into that of the next one: a date or screenshot of the old transfer goes. */
export const nextPayment = (form: PaymentForm, earlier: SubscriptionRequest): Partial<PaymentForm> => ({
  id: crypto.randomUUID(),
  ...(form.paymentDate <= dayText(earlier.acceptedAt ?? new Date()) && { paymentDate: '' }),
  ...((form.screenshotUrl ?? '') === earlier.screenshotUrl && { screenshot: undefined, screenshotUrl: undefined }),
})

/** Raises what the payer has forgotten. */
export function checkPaymentForm(form: PaymentForm): void {
  const { fields, screenshot } = transferMethods[form.method]
  for (const { name, missing } of fields) if (!form[name].trim()) throw new AppError(missing)
  if (screenshot.missing && !form.screenshot) throw new AppError(screenshot.missing)
}

/** The fields as they are sent. What this way to pay doesn't ask for stays untold. */
export function toldFields(form: PaymentForm): Readonly<Record<PaymentFieldName, string | null>> {
  const told = (name: PaymentFieldName) => {
    const field = transferMethods[form.method].fields.find((asked) => asked.name === name)
    const typed = form[name].trim()
    return field ? (field.kind === 'number' ? plainDigits(typed) : typed) : null
  }
  return {
    payerName: told('payerName'),
    paymentDate: told('paymentDate'),
    baridiMobNumber: told('baridiMobNumber'),
    baridiMobAccountName: told('baridiMobAccountName'),
  }
}
