import { dayText, todayText } from './days.ts'
import type { Booking } from './records/Booking.ts'
import { BookingStatus } from './records/BookingStatus.ts'
import type { House } from './records/House.ts'
import type { IsBusy } from './state/isBusyCell.ts'

/** How a house is marked today. It still counts as booked on the day on which a guest leaves. */
export function bookingDayStatus(house: House, bookings: readonly Booking[], isBusy: IsBusy): 'booked' | 'available' {
  const today = todayText()
  const coversToday = ({ houseId, status, checkIn, checkOut }: Booking) =>
    houseId === house.id && BookingStatus.isHeld(status) && dayText(checkIn) <= today && today <= dayText(checkOut)
  return bookings.some(coversToday) || isBusy(house.id, new Date(), true) ? 'booked' : 'available'
}
