import { needNetwork } from '../../../core/backend/needNetwork.ts'
import type { Store } from '../../../core/backend/session.ts'
import type { Booking } from '../../../core/bookings/Booking.ts'
import { BookingStatus } from '../../../core/bookings/BookingStatus.ts'
import { knownBookingCell } from '../../../core/bookings/bookingByIdCell.ts'
import { calendarBlocksCell } from '../../../core/bookings/ownerCalendarCells.ts'
import { rejectBooking } from '../../../core/bookings/rejectBooking.ts'
import { bookingServiceCell } from '../../../core/bookings/SupabaseBookingService.ts'
import { busyDaysControllerCell } from '../../../core/houses/BusyDaysController.ts'
import { currentUserIdCell } from '../../../core/people/AuthController.ts'
import { errorText } from '../../../core/tools/attempt.ts'
import { log } from '../../../core/tools/log.ts'
import type { DayState } from './monthDays.ts'

/**
 * Refuses all bookings of the day, and removes its blocks with all their days. Returns whether the day is free then. If
 * a step fails, the others are tried all the same; if the day is then not free, the first failure is raised.
 */
export async function clearDay(
  store: Store,
  { cleared, blocks }: DayState,
  readAgain: () => Promise<void>,
): Promise<boolean> {
  needNetwork()
  const failures: unknown[] = []
  const logFailure = (words: string) => (error: unknown) => {
    log(words + errorText(error))
    failures.push(error)
  }
  for (const { id } of cleared) {
    await rejectBooking(store, id).catch(logFailure(`Failed to cancel booking ${id}: `))
  }
  for (const { id } of blocks) {
    await store
      .get(bookingServiceCell)
      .removeCalendarBlock(id)
      .catch(logFailure('RenterCalendar: Failed to delete calendar block from DB: '))
  }
  await readAgain()
  const houses = new Set([...cleared, ...blocks].map(({ houseId }) => houseId))
  for (const houseId of houses) void store.get(busyDaysControllerCell).reload(houseId)

  const { value = [], reading } = store.get(calendarBlocksCell(store.get(currentUserIdCell)))
  const isGone = ({ id }: { id: string }) => reading === 'done' && !value.some((other) => other.id === id)
  if (cleared.every((stay) => isCleared(store, stay)) && blocks.every(isGone)) return true
  if (failures.length) throw failures[0]
  return false
}

/** True if the app knows that this booking no longer takes its days. The answer to its refusal may have got lost. */
export function isCleared(store: Store, { id }: Booking): boolean {
  const status = store.get(knownBookingCell(id))?.status
  return !!status && BookingStatus.isFinal(status) && !BookingStatus.hasArrived(status)
}
