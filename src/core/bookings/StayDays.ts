import { readDay } from '../tools/days.ts'
import { Booking, type Stay } from './Booking.ts'

/**
 * The days of a stay as texts, "2026-03-10", for what is kept or has to wait: a midnight lies in another day once the
 * phone has changed its time zone.
 */
export interface StayDays {
  readonly checkIn: string
  readonly checkOut: string
}

export const StayDays = {
  /** The same in dates, for use at once. */
  read: ({ checkIn, checkOut }: StayDays): Stay => ({ checkIn: readDay(checkIn), checkOut: readDay(checkOut) }),

  nights: (days: StayDays): number => Booking.nights(StayDays.read(days)),
}
