import { atom } from 'jotai/vanilla'
import { todayCell } from '../device/todayCell.ts'
import { busyRangesCell } from '../houses/BusyDaysController.ts'
import type { BusyRange } from '../houses/BusyRange.ts'
import { dayText } from '../tools/days.ts'
import { Booking } from './Booking.ts'
import { bookingsCell } from './BookingController.ts'
import { BookingStatus } from './BookingStatus.ts'

/** Is this house occupied on that day? The day on which a guest leaves counts only when it is asked for. */
export type IsBusy = (houseId: string, day: Date, includeCheckOutDay?: boolean) => boolean

const rangeOf = (booking: Booking): BusyRange => ({
  houseId: booking.houseId,
  checkIn: dayText(booking.checkIn),
  checkOut: dayText(Booking.endOf(booking)),
  isStay: true,
})

/** Tells all screens whether a house is free on a day. The function is a new one when a stay, a block or the date changes. */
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
