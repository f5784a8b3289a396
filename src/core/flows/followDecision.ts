import { attempt } from '../attempt.ts'
import { log } from '../log.ts'
import type { Booking } from '../records/Booking.ts'
import { houseServiceCell } from '../services/HouseService.ts'
import { authControllerCell, currentUserCell } from '../state/AuthController.ts'
import { busyDaysControllerCell } from '../state/BusyDaysController.ts'
import { chatControllerCell } from '../state/ChatController.ts'
import { houseControllerCell } from '../state/HouseController.ts'
import { postBookingNotice } from '../state/postBookingNotice.ts'
import type { Store } from '../state/session.ts'

/** What follows from every decision on a booking; the text tells of it in the chat. Each step absorbs its own failure. */
export async function followDecision(
  store: Store,
  booking: Booking,
  decision: 'accept' | 'reject',
  text: string,
): Promise<void> {
  const name = `[BookingController.${decision}Booking]`
  const type = decision === 'accept' ? 'booking_active' : 'booking_refused'
  const user = store.get(currentUserCell)
  const tell = async () => {
    await attempt(`${name} chat message failed: `, () => postBookingNotice(store, booking, type, text))
    if (user) await store.get(chatControllerCell).reloadRooms(user.id)
  }
  await Promise.all([
    tell(),
    store.get(busyDaysControllerCell).reload(booking.houseId),
    user && store.get(authControllerCell).reloadUser(user.id),
    user?.id !== booking.guestId &&
      attempt(`${name} House re-enable check failed: `, () =>
        reopenHouse(store, booking.houseId, `${name} House ${booking.houseId} was disabled during ${decision}`),
      ),
  ])
}

/** A listing that is off without a reason comes back. What its owner, his plan or a sale took away stays away. */
async function reopenHouse(store: Store, houseId: string, reason: string): Promise<void> {
  const houses = store.get(houseServiceCell)
  const house = await houses.getHouse(houseId)
  if (!house || house.isEnabled || house.isSold || house.disabledReason) return
  log(`${reason} — re-enabling`)
  await houses.updateHouse(house, { ...house, isEnabled: true })
  await store.get(houseControllerCell).refreshRenterHouses({ force: true })
}
