import { AppError } from '../../../core/tools/AppError.ts'

/** What the payer tells of his transfer. Each method reads only its own fields; the others keep what they hold. */
export interface PaymentForm {
  readonly method: 'ccp' | 'baridimob'
  readonly payerName: string
  /** "2026-03-07" */
  readonly paymentDate: string
  readonly baridiMobNumber: string
  readonly baridiMobAccountName: string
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
  const need = (isThere: unknown, message: string) => {
    if (!isThere) throw new AppError(message)
  }
  need(form.payerName.trim(), 'يرجى إدخال الاسم الكامل')
  if (form.method === 'ccp') {
    need(form.paymentDate, 'يرجى اختيار تاريخ الدفع')
    need(form.screenshot, 'يرجى رفع لقطة شاشة الدفع — مطلوبة لبريد الجزائر')
  } else {
    need(form.baridiMobNumber.trim(), 'يرجى إدخال رقم بريدي موب')
    need(form.baridiMobAccountName.trim(), 'يرجى إدخال اسم الحساب')
  }
}
