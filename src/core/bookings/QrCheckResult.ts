import type { Booking } from './Booking.ts'

/** Whether the guest can check in with a scanned code. If not, `error` tells the user why. */
export type QrCheckResult =
  | { readonly valid: true; readonly bookingId: string; readonly booking: Booking }
  /** `isAnswered` is false when the code may be good, but the backend was not reached or could not say. */
  | { readonly valid: false; readonly error: string; readonly isAnswered: boolean }

export const QrCheckResult = {
  success: (booking: Booking): QrCheckResult => ({ valid: true, bookingId: booking.id, booking }),
  failure: (error: string): QrCheckResult => ({ valid: false, error, isAnswered: true }),
  unanswered: (error: string): QrCheckResult => ({ valid: false, error, isAnswered: false }),
}
