import { atom } from 'jotai/vanilla'
import { bookingsCell, knownBookingsCell } from '../bookings/BookingController.ts'
import { BookingStatus } from '../bookings/BookingStatus.ts'
import { todayCell } from '../device/todayCell.ts'
import { busyRangesCell, isTodayKnownCell } from '../houses/BusyDaysController.ts'
import { knownOwnListingsCell } from '../houses/OwnListingsController.ts'
import { enabledOwnerListingsCell } from '../houses/ownerListingsCell.ts'
import { isPaidPlan } from '../plans/Plan.ts'
import { dayText } from '../tools/days.ts'

export interface TakenPlaces {
  readonly free: number
  readonly paid: number
  /** How many of the paid ones are rentals: these can also stand under the free plan. */
  readonly paidRentals: number
}

/**
 * How many places of the plans an owner's listings take, counted as the backend does. Disabled and sold listings take
 * none, nor does a rental that a guest waits for or lives in. Pass the id of a listing that is about to change its own
 * place: it is left out.
 */
export const takenPlacesCell = atom((get) => {
  const open = get(bookingsCell).filter((booking) => !BookingStatus.isFinal(booking.status))
  const today = dayText(get(todayCell))
  const stays = get(busyRangesCell).filter((range) => range.isStay && range.checkIn <= today && today <= range.checkOut)
  const withGuest = new Set([...open, ...stays].map(({ houseId }) => houseId))
  const placed = get(enabledOwnerListingsCell).filter(
    (house) => !house.isSold && !(house.listingType === 'rent' && withGuest.has(house.id)),
  )

  return (exceptId?: string): TakenPlaces => {
    const counted = placed.filter((house) => house.id !== exceptId)
    const paid = counted.filter((house) => isPaidPlan(house.ownerPlanName))
    const paidRentals = paid.filter((house) => house.listingType === 'rent').length
    return { paid: paid.length, free: counted.length - paid.length, paidRentals }
  }
})

/** False until everything that decides about the places has been read: they would be counted wrongly. */
export const arePlacesKnownCell = atom(
  (get) => !!get(knownOwnListingsCell).value && !!get(knownBookingsCell).value && get(isTodayKnownCell)(),
)
