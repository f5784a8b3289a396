import { readDay } from '../tools/days.ts'
import { Booking, type Stay } from './Booking.ts'

/**
 * The days of a stay as texts like "2026-03-10". A day that is stored or sent later must be such a text: a `Date` falls
 * on another day once the phone has changed its time zone.
 */
export interface StayDays {
  readonly checkIn: string
  readonly checkOut: string
}

export const StayDays = {
  /** The same days as dates, to be used at once and not kept. */
  read: ({ checkIn, checkOut }: StayDays): Stay => ({ checkIn: readDay(checkIn), checkOut: readDay(checkOut) }),

  nights: (days: StayDays): number => Booking.nights(StayDays.read(days)),
}
