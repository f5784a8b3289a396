import type { Booking } from './Booking.ts'

/** Whether a scanned code lets a guest check in; if not, the error tells him why. */
export type QrCheckResult =
  | { readonly valid: true; readonly bookingId: string; readonly booking: Booking }
  | { readonly valid: false; readonly error: string }

export const QrCheckResult = {
  success: (booking: Booking): QrCheckResult => ({ valid: true, bookingId: booking.id, booking }),
  failure: (error: string): QrCheckResult => ({ valid: false, error }),
}
