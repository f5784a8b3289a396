import { arabicMonthNames } from '../../../core/tools/monthNames.ts'

/** A day of a calendar for a screen reader, such as "5 يناير، محجوز". Others see a number and a colour. */
export const dayName = (day: Date, ...states: readonly (string | undefined)[]): string =>
  [`${day.getDate()} ${arabicMonthNames[day.getMonth()]}`, ...states].filter(Boolean).join('، ')
