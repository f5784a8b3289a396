import { type Store, sessionEndCell } from '../backend/session.ts'
import type { Booking } from './Booking.ts'
import { knownBookingCell } from './bookingByIdCell.ts'

/**
 * Passes the booking to `isOver` as soon as the app knows it, and after each change. Stops when `isOver` returns true,
 * and at the end of the session. Sends no requests: a booking that never arrived would be asked for again and again.
 */
export function watchBooking(store: Store, id: string, isOver: (booking: Booking) => boolean): void {
  const cell = knownBookingCell(id)
  const stop = store.sub(cell, check)
  store.get(sessionEndCell).addEventListener('abort', stop)
  check()

  function check(): void {
    const booking = store.get(cell)
    if (booking && isOver(booking)) stop()
  }
}
