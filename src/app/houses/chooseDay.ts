import { Booking } from '../../core/bookings/Booking.ts'
import { hasTakenNight } from '../../core/bookings/hasTakenNight.ts'
import { StayDays } from '../../core/bookings/StayDays.ts'
import { dayText, readDay } from '../../core/tools/days.ts'

/** The days that a guest has chosen. There is no end without a beginning. */
export type Selection = Partial<StayDays>

/** None until both days are chosen. */
export const nightsOf = ({ checkIn, checkOut }: Selection): number =>
  checkIn && checkOut ? StayDays.nights({ checkIn, checkOut }) : 0

/** The day on which the guest leaves: the next one if he has tapped one day twice. None until both days are chosen. */
export const departureOf = ({ checkIn, checkOut }: Selection): string | undefined =>
  checkIn && checkOut && dayText(Booking.endOf(StayDays.read({ checkIn, checkOut })))

/** The selection after a tap on a day; `undefined` when the stay would include taken days. */
export function chooseDay(
  { checkIn, checkOut }: Selection,
  date: Date,
  isTaken: (day: Date) => boolean,
): Selection | undefined {
  const day = dayText(date)
  if (!checkIn || checkOut || day < checkIn) return { checkIn: day }
  return hasTakenNight(readDay(checkIn), date, isTaken) ? undefined : { checkIn, checkOut: day }
}
