import { atom } from 'jotai/vanilla'
import { isTodayKnownCell } from '../houses/BusyDaysController.ts'
import type { DayStatus } from '../houses/filterHouses.ts'
import type { House } from '../houses/House.ts'
import { bookingsCell } from './BookingController.ts'
import { bookingDayStatus } from './bookingDayStatus.ts'
import { isBusyCell } from './isBusyCell.ts'

/**
 * Whether a house is free today, for every screen that says so; `undefined` while that is not known. The function is a
 * new one whenever a stay, a block or the day changes.
 */
export const dayStatusCell = atom((get) => {
  const [bookings, isBusy, isKnown] = [get(bookingsCell), get(isBusyCell), get(isTodayKnownCell)]
  return (house: House): DayStatus => {
    const status = bookingDayStatus(house, bookings, isBusy)
    const isCertain = status === 'booked' || house.listingType !== 'rent' || isKnown(house.id)
    return isCertain ? status : undefined
  }
})
