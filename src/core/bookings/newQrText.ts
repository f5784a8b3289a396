/** A new QR text for a booking. The scanner reads the id from it; the time makes each code different. */
export const newQrText = (bookingId: string): string => `QR-${bookingId}-${Date.now()}`
