import type { Store } from '../../core/backend/session.ts'
import type { Booking } from '../../core/bookings/Booking.ts'
import type { BookingStatus } from '../../core/bookings/BookingStatus.ts'
import { type Decision, decisionKinds } from '../../core/bookings/decisions.ts'
import { untoldDecisions } from '../../core/bookings/untoldDecisions.ts'
import { watchBooking } from '../../core/bookings/watchBooking.ts'
import { showSuccessSnackBar } from '../messages/snackBars.ts'

/** The messages name the guest or the house, since the user may have gone on to something else. */
const texts: Readonly<Record<Decision['kind'], (booking: Booking) => string>> = {
  accept: ({ guestName }) => `تم قبول الحجز! العميل: ${guestName}`,
  rollback: ({ guestName }) => `تم التراجع عن القبول. العميل: ${guestName}`,
  refuse: ({ guestName }) => `تم رفض الحجز. العميل: ${guestName}`,
  cancel: ({ houseTitle }) => `تم إلغاء الحجز: ${houseTitle}`,
}

/**
 * Call when a decision on a booking has failed: maybe only the answer got lost. If the booking is as the user wanted it
 * after all, the user is told as soon as the app learns it, and `onTold` is called.
 */
export function tellOnceDecided(
  store: Store,
  { kind, bookingId }: Pick<Decision, 'kind' | 'bookingId'>,
  onTold?: () => void,
): void {
  let status: BookingStatus | undefined
  watchBooking(store, bookingId, (booking) => {
    const hasArrived = decisionKinds[kind].hasArrived(booking)
    // The booking may also have gone another way.
    const hasChanged = status !== undefined && status !== booking.status
    status = booking.status
    if (hasArrived) {
      showSuccessSnackBar(texts[kind](booking), kind === 'accept' ? undefined : 'var(--warning)')
      onTold?.()
    }
    return hasArrived || hasChanged
  })
}

/** Call at the start of a session: the answer may have been lost shortly before the app was closed. */
export function tellOfLostAnswers(store: Store): void {
  for (const decision of untoldDecisions.all()) if (!decision.isAnswered) tellOnceDecided(store, decision)
}
