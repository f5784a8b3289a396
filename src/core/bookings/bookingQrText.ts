import type { Booking } from './Booking.ts'

/** A new code for an accepted booking. The scanner takes the id out of it; the time tells one code from the next. */
export const newQrText = (bookingId: string): string => `QR-${bookingId}-${Date.now()}`

/** What the owner's phone shows on arrival: the code that was stored when he accepted, else a new one. */
export const bookingQrText = ({ id, qrCode }: Booking): string => qrCode || newQrText(id)
