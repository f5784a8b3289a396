import { needNetwork } from '../../../core/backend/needNetwork.ts'
import type { Store } from '../../../core/backend/session.ts'
import { calendarBlocksCell } from '../../../core/bookings/ownerCalendarCells.ts'
import { rejectBooking } from '../../../core/bookings/rejectBooking.ts'
import { bookingServiceCell } from '../../../core/bookings/SupabaseBookingService.ts'
import { busyDaysControllerCell } from '../../../core/houses/BusyDaysController.ts'
import { currentUserIdCell } from '../../../core/people/AuthController.ts'
import { attempt } from '../../../core/tools/attempt.ts'
import type { DayState } from './monthDays.ts'

/**
 * Refuses all who have booked the day, and removes its block whole. Answers whether the day is free then. Raises when
 * there is no network.
 */
export async function clearDay(
  store: Store,
  { cleared, block }: DayState,
  readAgain: () => Promise<void>,
): Promise<boolean> {
  needNetwork()
  let isFree = true
  for (const { id } of cleared) {
    const isRefused = await attempt(`Failed to cancel booking ${id}: `, () => rejectBooking(store, id))
    isFree &&= isRefused ?? false
  }
  if (block) {
    await attempt('RenterCalendar: Failed to delete calendar block from DB: ', () =>
      store.get(bookingServiceCell).removeCalendarBlock(block.id),
    )
  }
  await readAgain()
  const houses = new Set([...cleared, ...(block ? [block] : [])].map(({ houseId }) => houseId))
  for (const houseId of houses) void store.get(busyDaysControllerCell).reload(houseId)

  const { value = [], reading } = store.get(calendarBlocksCell(store.get(currentUserIdCell)))
  const isBlockGone = !block || (reading === 'done' && !value.some(({ id }) => id === block.id))
  return isFree && isBlockGone
}
