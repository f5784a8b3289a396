import { addDays } from '../../core/tools/days.ts'

/** The days that a visitor has marked. The end is only there behind a beginning. */
export interface Selection {
  readonly checkIn?: Date
  readonly checkOut?: Date
}

/** What a tap on a day makes of the selection. None where the stay would lead over days that are taken. */
export function chooseDay(
  { checkIn, checkOut }: Selection,
  day: Date,
  isTaken: (day: Date) => boolean,
): Selection | undefined {
  if (!checkIn || checkOut || day < checkIn) return { checkIn: day }
  return leadsOver(checkIn, day, isTaken) ? undefined : { checkIn, checkOut: day }
}

/** Is a night taken between two days? The first one counts, the last one may be the first of another stay. */
export function leadsOver(from: Date, to: Date, isTaken: (day: Date) => boolean): boolean {
  for (let day = from; day < to; day = addDays(day, 1)) if (isTaken(day)) return true
  return false
}
