import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import { lookUpFamily } from '../backend/lookUpFamily.ts'
import { bookingControllerCell, bookingsCell, leftBookingsCell } from './BookingController.ts'
import { bookingServiceCell } from './SupabaseBookingService.ts'

const readBookingCell = lookUpFamily('[SupabaseBookingService.getBookingById] failed: ', async (store, ids) => {
  const bookings = await store.get(bookingServiceCell).getBookingsById(ids)
  store.get(bookingControllerCell).keep(bookings)
  return bookings
})

/** A booking by its id, if the app has read it already. */
export const knownBookingCell = atomFamily((id: string) =>
  atom((get) => get(bookingsCell).find((booking) => booking.id === id) ?? get(leftBookingsCell).get(id)),
)

/** Any booking of the user by its id, finished ones included. Old request cards in the chat need them. */
export const bookingByIdCell = atomFamily((id: string) =>
  atom((get) => get(knownBookingCell(id)) ?? get(readBookingCell(id))),
)
