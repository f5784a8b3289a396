import { readFamily } from '../backend/readFamily.ts'
import { bookingServiceCell } from './SupabaseBookingService.ts'

/** The days that an owner has blocked, by the owner's id. */
export const calendarBlocksCell = readFamily('RenterCalendar: Failed to load calendar blocks: ', (store, ownerId) =>
  store.get(bookingServiceCell).getCalendarBlocksForRenter(ownerId),
)

/** The stays of guests who have arrived and not left yet, by the owner's id. */
export const guestsInHouseCell = readFamily('RenterCalendar: Failed to load guests: ', (store, ownerId) =>
  store.get(bookingServiceCell).getGuestsInHouse(ownerId),
)
