import { Booking, type Stay } from './Booking.ts'

/** The nights of a stay as its card tells them: one at least, and a year at most. */
export const bookingNights = (stay: Stay): number => Math.min(Booking.nights(stay), 365)
