import { nightsBetween } from '../tools/days.ts'
import type { Stay } from './Booking.ts'

/** The nights of a stay as its card tells them: one at least, and a year at most. */
export const bookingNights = ({ checkIn, checkOut }: Stay): number =>
  Math.min(Math.max(nightsBetween(checkIn, checkOut), 1), 365)
