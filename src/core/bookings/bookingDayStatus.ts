import type { House } from '../houses/House.ts'
import { dayText, todayText } from '../tools/days.ts'
import { Booking } from './Booking.ts'
import { BookingStatus } from './BookingStatus.ts'
import type { IsBusy } from './isBusyCell.ts'

/** Whether a house counts as booked today. It also does on the day on which a guest leaves. */
export function bookingDayStatus(house: House, bookings: readonly Booking[], isBusy: IsBusy): 'booked' | 'available' {
  const today = todayText()
  const coversToday = (booking: Booking) =>
    booking.houseId === house.id &&
    BookingStatus.isHeld(booking.status) &&
    dayText(booking.checkIn) <= today &&
    today <= dayText(Booking.endOf(booking))
  return bookings.some(coversToday) || isBusy(house.id, new Date(), true) ? 'booked' : 'available'
}
