import { Booking } from './Booking.ts'
import { BookingStatus } from './BookingStatus.ts'

/** Is the house taken by this very booking in the night after that day? */
export const holdsNight = (booking: Booking | undefined, day: Date): boolean =>
  !!booking && BookingStatus.isHeld(booking.status) && Booking.overlap(booking, { checkIn: day, checkOut: day })
