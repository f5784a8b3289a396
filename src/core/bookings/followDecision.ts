import type { Store } from '../backend/session.ts'
import { chatControllerCell } from '../chat/ChatController.ts'
import { busyDaysControllerCell } from '../houses/BusyDaysController.ts'
import { reopenHouse } from '../houses/reopenHouse.ts'
import { authControllerCell, currentUserCell } from '../people/AuthController.ts'
import { attempt } from '../tools/attempt.ts'
import type { Booking } from './Booking.ts'
import { postBookingNotice } from './postBookingNotice.ts'

/** How a decision is named in the log, and in the chat. */
const decisions = {
  accept: { name: '[BookingController.acceptBooking]', type: 'booking_active' },
  reject: { name: '[BookingController.rejectBooking]', type: 'booking_refused' },
  rollback: { name: '[BookingController.rollbackBookingDecision]', type: 'booking_rollback' },
} as const

/** Call after every decision on a booking; `text` tells of it in the chat. Failures are logged, not raised. */
export async function followDecision(
  store: Store,
  booking: Booking,
  decision: keyof typeof decisions,
  text: string,
): Promise<void> {
  const { name, type } = decisions[decision]
  const user = store.get(currentUserCell)
  const tell = async () => {
    await attempt(`${name} chat message failed: `, () => postBookingNotice(store, booking, type, text))
    if (user) await store.get(chatControllerCell).reloadRooms(user.id)
  }
  await Promise.all([
    tell(),
    store.get(busyDaysControllerCell).reload(booking.houseId),
    user && store.get(authControllerCell).reloadUser(user.id),
    decision !== 'rollback' &&
      user?.id !== booking.guestId &&
      attempt(`${name} House re-enable check failed: `, () =>
        reopenHouse(store, booking.houseId, `${name} House ${booking.houseId} was disabled during ${decision}`),
      ),
  ])
}
