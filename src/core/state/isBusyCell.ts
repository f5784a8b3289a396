import { atom } from 'jotai/vanilla'
import { dayText } from '../days.ts'
import { Booking } from '../records/Booking.ts'
import { BookingStatus } from '../records/BookingStatus.ts'
import type { BusyRange } from '../records/BusyRange.ts'
import { bookingsCell } from './BookingController.ts'
import { busyRangesCell } from './BusyDaysController.ts'
import { todayCell } from './todayCell.ts'

/** Is this house occupied on that day? The day on which a guest leaves counts only when it is asked for. */
export type IsBusy = (houseId: string, day: Date, includeCheckOutDay?: boolean) => boolean

const rangeOf = (booking: Booking): BusyRange => ({
  houseId: booking.houseId,
  checkIn: dayText(booking.checkIn),
  checkOut: dayText(Booking.endOf(booking)),
  isStay: true,
})

/** What everybody asks who shows or needs a free house. It is new whenever a stay, a block or the day changes. */
export const isBusyCell = atom((get): IsBusy => {
  get(todayCell)
  const ownStays = get(bookingsCell).filter((booking) => BookingStatus.isHeld(booking.status))
  const rangesByHouse = new Map<string, BusyRange[]>()
  for (const range of [...get(busyRangesCell), ...ownStays.map(rangeOf)]) {
    const ranges = rangesByHouse.get(range.houseId)
    if (ranges) ranges.push(range)
    else rangesByHouse.set(range.houseId, [range])
  }

  return (houseId, date, includeCheckOutDay = false) => {
    const day = dayText(date)
    const isTaken = ({ checkIn, checkOut, isStay }: BusyRange) =>
      checkIn <= day && (day < checkOut || (includeCheckOutDay && isStay && day === checkOut))
    return rangesByHouse.get(houseId)?.some(isTaken) ?? false
  }
})
