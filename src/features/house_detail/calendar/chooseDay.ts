import { addDays } from '../../../core/tools/days.ts'

/** The days that a visitor has marked. The end is only there behind a beginning. */
export interface Selection {
  readonly checkIn?: Date
  readonly checkOut?: Date
}

/** What a tap on a free day makes of the selection. A stay cannot lead over days that are taken. */
export function chooseDay({ checkIn, checkOut }: Selection, day: Date, isTaken: (day: Date) => boolean): Selection {
  if (!checkIn || checkOut || day < checkIn) return { checkIn: day }
  for (let between = addDays(checkIn, 1); between < day; between = addDays(between, 1)) {
    if (isTaken(between)) return { checkIn: day }
  }
  return { checkIn, checkOut: day }
}
