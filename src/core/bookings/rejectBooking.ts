import { needNetwork } from '../backend/needNetwork.ts'
import type { Store } from '../backend/session.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { AppError } from '../tools/AppError.ts'
import { attempt } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { withinTime } from '../tools/withinTime.ts'
import type { Booking } from './Booking.ts'
import { bookingsCell } from './BookingController.ts'
import { BookingStatus } from './BookingStatus.ts'
import { decideBooking } from './decideBooking.ts'
import { decisionKinds } from './decisions.ts'
import { bookingServiceCell } from './SupabaseBookingService.ts'

const name = '[BookingController.rejectBooking]'
/** In milliseconds: how long the user waits to learn whether the other side reads this reason or another one. */
const patience = 5000

/** "own": this user has ended the booking, for this reason. "theirs": another person or phone was faster. */
type Ending = 'own' | 'theirs'

/**
 * Ends a request or an accepted booking: its owner refuses it, its guest cancels it. With `onlyRequest` a booking that
 * was accepted meanwhile is kept. Notices and chat follow in the background. Returns `undefined` when there is no such
 * booking, or when it is kept or has ended in another way. Raises when the backend has not answered, or does not allow
 * it.
 */
export async function rejectBooking(
  store: Store,
  id: string,
  reason = '',
  { onlyRequest = false } = {},
): Promise<Ending | undefined> {
  needNetwork()
  const listed = store.get(bookingsCell).find((booking) => booking.id === id)
  const known = listed ?? (await store.get(bookingServiceCell).getBookingById(id))
  if (!known) {
    log(`${name} Booking ${id} not found in DB either — aborting`)
    return undefined
  }

  const kind = known.guestId === store.get(currentUserIdCell) ? 'cancel' : 'refuse'
  const outcome = await decideBooking(store, { kind, bookingId: id, reason, onlyRequest })
  const { booking } = outcome
  if (!booking) return undefined
  const isLeft = onlyRequest ? booking.status === 'pending' : !BookingStatus.isFinal(booking.status)
  if (isLeft) throw new AppError('لا يسمح حسابك بذلك الآن')
  if (!decisionKinds[kind].hasArrived(booking)) return isOff(booking) ? 'theirs' : undefined
  // The owner may have refused it on another device, for another reason.
  const isOwn = await attempt(`${name} `, () => withinTime(patience, () => outcome.isOwn))
  return isOwn === false ? 'theirs' : 'own'
}

const isOff = ({ status }: Booking) => status === 'refused' || status === 'cancelled'
