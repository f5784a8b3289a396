import { blockDates, stayDates } from '../../../app/widgets/stay/stayDates.ts'
import { blockName, type DayState } from './monthDays.ts'

interface ClearedEntry {
  readonly id: string
  readonly name: string
  readonly house: string
  readonly days: string
}

/** The guests and blocks that are removed, with all their days, when a day is cleared. */
export function clearedEntries(
  { blocks, cleared }: DayState,
  titleOf: (houseId: string) => string | undefined,
): ClearedEntry[] {
  return [
    ...cleared.map((stay) => ({
      id: stay.id,
      name: stay.guestName,
      house: titleOf(stay.houseId) || stay.houseTitle,
      days: stayDates(stay),
    })),
    ...blocks.map((block) => ({
      id: block.id,
      name: blockName(block),
      house: titleOf(block.houseId) ?? '',
      days: blockDates(block),
    })),
  ]
}
