import { stayDates } from '../../../app/widgets/stay/stayDates.ts'
import { nightsBetween } from '../../../core/tools/days.ts'
import { blockName, type DayState } from './monthDays.ts'

interface ClearedEntry {
  readonly id: string
  readonly name: string
  readonly house: string
  readonly days: string
}

/**
 * Who and what goes when a day is cleared. Empty if that is just what the day's sheet shows: it shows one guest or block,
 * and of a block only this day.
 */
export function clearedEntries(
  { booking, block, cleared }: DayState,
  titleOf: (houseId: string) => string | undefined,
): ClearedEntry[] {
  const guests = cleared.map((stay) => ({ ...stay, name: stay.guestName }))
  const all = block ? [...guests, { ...block, name: blockName(block), houseTitle: '' }] : guests
  const isLonger = !!block && nightsBetween(block.checkIn, block.checkOut) > 0
  if (!isLonger && all.every(({ id }) => id === (booking ?? block)?.id)) return []
  return all.map((entry) => ({
    id: entry.id,
    name: entry.name,
    house: titleOf(entry.houseId) || entry.houseTitle,
    days: stayDates(entry),
  }))
}
