import { type Store, sessionEndCell } from '../../core/backend/session.ts'
import { BookingStatus } from '../../core/bookings/BookingStatus.ts'
import { bookingByIdCell } from '../../core/bookings/bookingByIdCell.ts'
import { untoldDecisions } from '../../core/bookings/untoldDecisions.ts'
import { showSuccessSnackBar } from '../messages/snackBars.ts'

/**
 * Call when accepting a request has failed: maybe only the answer got lost. If the booking is accepted after all, the
 * owner is told as soon as the app learns it. The message names the guest, since the owner may have gone on to
 * something else.
 */
export function tellOnceAccepted(store: Store, id: string): void {
  const cell = bookingByIdCell(id)
  const stop = store.sub(cell, check)
  store.get(sessionEndCell).addEventListener('abort', stop)
  check()

  function check(): void {
    const booking = store.get(cell)
    if (!booking || booking.status === 'pending') return
    stop()
    if (BookingStatus.isHeld(booking.status)) showSuccessSnackBar(`تم قبول الحجز! العميل: ${booking.guestName}`)
  }
}

/** Call at the start of a session: the answer may have been lost shortly before the app was closed. */
export function tellOfLostAnswers(store: Store): void {
  for (const { kind, bookingId } of untoldDecisions.all()) if (kind === 'accept') tellOnceAccepted(store, bookingId)
}
