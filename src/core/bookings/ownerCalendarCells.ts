import { readFamily } from '../backend/readFamily.ts'
import { bookingServiceCell } from './SupabaseBookingService.ts'

/** The days that an owner has blocked, by his id. */
export const calendarBlocksCell = readFamily('RenterCalendar: Failed to load calendar blocks: ', (store, ownerId) =>
  store.get(bookingServiceCell).getCalendarBlocksForRenter(ownerId),
)

/** The stays of those who have arrived and not left yet, by the owner's id. */
export const guestsInHouseCell = readFamily('RenterCalendar: Failed to load guests: ', (store, ownerId) =>
  store.get(bookingServiceCell).getGuestsInHouse(ownerId),
)
