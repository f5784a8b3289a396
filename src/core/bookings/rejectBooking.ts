import { needNetwork } from '../backend/needNetwork.ts'
import type { Store } from '../backend/session.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { AppError } from '../tools/AppError.ts'
import { attempt } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { withinTime } from '../tools/withinTime.ts'
import type { Booking } from './Booking.ts'
import { bookingControllerCell, bookingsCell } from './BookingController.ts'
import { BookingStatus } from './BookingStatus.ts'
import { decideBooking } from './decideBooking.ts'
import { bookingServiceCell } from './SupabaseBookingService.ts'

const name = '[BookingController.rejectBooking]'
/** How long the user waits to learn whose words the other side reads. */
const patience = 5000

/** Who has ended a booking: this user with these words, or somebody who was faster. */
type Ending = 'own' | "another's"

/**
 * Ends a request or an accepted booking: its owner refuses it, its guest cancels it. Notices and chat follow in the
 * background. Returns `undefined` when there is no such booking, or when it has ended in another way. Raises when the
 * backend has not answered, or does not allow it.
 */
export async function rejectBooking(store: Store, id: string, reason = ''): Promise<Ending | undefined> {
  needNetwork()
  const service = store.get(bookingServiceCell)
  const listed = store.get(bookingsCell).find((booking) => booking.id === id)
  const known = listed ?? (await service.getBookingById(id))
  if (!known) {
    log(`${name} Booking ${id} not found in DB either — aborting`)
    return undefined
  }

  const isGuest = known.guestId === store.get(currentUserIdCell)
  const status = isGuest ? 'cancelled' : 'refused'
  const { booking, isCertain, isTold } = await decideBooking(store, id, {
    kind: 'reject',
    send: () => service.updateBookingStatus(id, status),
    hasArrived: (booking) => booking.status === status,
    newsOf: (booking) => (isGuest ? cancellation(booking, reason) : refusal(booking, reason)),
    follow: ({ guestId }) =>
      Promise.all([service.incrementUserBookingsCancelled(guestId), store.get(bookingControllerCell).putAway(id)]),
  })
  if (isCertain) return 'own'
  if (!booking) return undefined
  if (!BookingStatus.isFinal(booking.status)) throw new AppError('لا يسمح حسابك بذلك الآن')
  if (booking.status !== status) return isOff(booking) ? "another's" : undefined
  // The owner may have refused it on another device, for another reason.
  const isSaid = await attempt(`${name} `, () => withinTime(patience, () => isTold))
  return isSaid === false ? "another's" : 'own'
}

const isOff = ({ status }: Booking) => status === 'refused' || status === 'cancelled'
const withReason = (text: string, reason: string) => (reason ? `${text}\nالسبب: ${reason}` : text)

const refusal = ({ guestId, houseTitle }: Booking, reason: string) => ({
  text: withReason('❌ تم رفض طلب الحجز.', reason),
  notices: [{ userId: guestId, type: 'refused' as const, message: `تم رفض طلب حجزك لـ ${houseTitle}.` }],
})

const cancellation = ({ ownerId, houseTitle }: Booking, reason: string) => ({
  text: withReason('❌ ألغى العميل الحجز.', reason),
  notices: [{ userId: ownerId, type: 'cancelled' as const, message: `تم إلغاء حجز ${houseTitle} من طرف العميل.` }],
})
