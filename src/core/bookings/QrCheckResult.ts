import type { Booking } from './Booking.ts'

/** Whether a scanned code lets a guest check in; if not, the error tells him why. */
export type QrCheckResult =
  | { readonly valid: true; readonly bookingId: string; readonly booking: Booking }
  /** Unanswered where the code may be good, but the backend was not reached or could not say. */
  | { readonly valid: false; readonly error: string; readonly isAnswered: boolean }

export const QrCheckResult = {
  success: (booking: Booking): QrCheckResult => ({ valid: true, bookingId: booking.id, booking }),
  failure: (error: string): QrCheckResult => ({ valid: false, error, isAnswered: true }),
  unanswered: (error: string): QrCheckResult => ({ valid: false, error, isAnswered: false }),
}
