import { type Row, text, wholeOrNone } from '../backend/row.ts'
import { parseDateTimeValue } from '../tools/values.ts'

/** The ways in which owners send money. `transferMethods` says what each of them needs. */
export type PaymentMethod = 'ccp' | 'baridimob'

/** An owner's request for a plan, after transferring its price. An admin decides on it. */
export interface SubscriptionRequest {
  readonly id: string
  readonly userId: string
  readonly userName: string
  readonly displayId: number | null
  readonly photoUrl: string
  /** The name of the plan. */
  readonly plan: string
  /** The price of the plan when the owner paid. */
  readonly priceDa: number | null
  /** The reference of the payment, such as "NUV-7QK2ZA". */
  readonly reference: string
  /** A `PaymentMethod`, or the name of one that is no longer offered. */
  readonly paymentMethod: string
  readonly payerName: string
  readonly paymentDate: string
  readonly baridiMobNumber: string
  readonly baridiMobAccountName: string
  readonly phone: string
  readonly screenshotUrl: string
  /** "pending", "accepted", "rejected" or "cancelled" */
  readonly status: string
  readonly createdAt: Date | null
  readonly acceptedAt: Date | null
  readonly rejectionReason: string
}

export const SubscriptionRequest = {
  fromJson(row: Row): SubscriptionRequest {
    return {
      id: text(row.id),
      userId: text(row.user_id),
      userName: text(row.user_name),
      displayId: wholeOrNone(row.display_id),
      photoUrl: text(row.photo_url),
      plan: text(row.plan),
      priceDa: wholeOrNone(row.price_da),
      reference: text(row.plan_id),
      paymentMethod: text(row.payment_method),
      payerName: text(row.payer_name),
      paymentDate: text(row.payment_date),
      baridiMobNumber: text(row.baridimob_number),
      baridiMobAccountName: text(row.baridimob_account_name),
      phone: text(row.phone),
      screenshotUrl: text(row.payment_screenshot_url),
      status: text(row.status, 'pending'),
      createdAt: parseDateTimeValue(row.created_at),
      acceptedAt: parseDateTimeValue(row.accepted_at),
      rejectionReason: text(row.rejection_reason),
    }
  },
}
