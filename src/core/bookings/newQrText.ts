/** A new code for a booking. The scanner takes the id out of it; the time tells one code from the next. */
export const newQrText = (bookingId: string): string => `QR-${bookingId}-${Date.now()}`
