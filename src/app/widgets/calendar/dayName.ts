import { arabicMonthNames } from '../../../core/tools/monthNames.ts'

/** What a screen reader says of a day of a calendar, where others see a number and a colour: "5 يناير، محجوز". */
export const dayName = (day: Date, ...states: readonly (string | undefined)[]): string =>
  [`${day.getDate()} ${arabicMonthNames[day.getMonth()]}`, ...states].filter(Boolean).join('، ')
