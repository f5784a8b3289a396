import { addDays } from '../../core/tools/days.ts'

/** The days that a guest has chosen. There is no end without a beginning. */
export interface Selection {
  readonly checkIn?: Date
  readonly checkOut?: Date
}

/** The selection after a tap on a day; `undefined` when the stay would include taken days. */
export function chooseDay(
  { checkIn, checkOut }: Selection,
  day: Date,
  isTaken: (day: Date) => boolean,
): Selection | undefined {
  if (!checkIn || checkOut || day < checkIn) return { checkIn: day }
  return leadsOver(checkIn, day, isTaken) ? undefined : { checkIn, checkOut: day }
}

/** True if a night between the two days is taken. The last day itself may be the first of another stay. */
export function leadsOver(from: Date, to: Date, isTaken: (day: Date) => boolean): boolean {
  for (let day = from; day < to; day = addDays(day, 1)) if (isTaken(day)) return true
  return false
}
