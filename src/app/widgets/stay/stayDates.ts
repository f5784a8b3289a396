import { Booking, type Stay } from '../../../core/bookings/Booking.ts'

const dayAndMonth = (date: Date) => `${date.getDate()}/${date.getMonth() + 1}`

/** "5/3 – 8/3": from the arrival to the departure */
export const stayDates = (stay: Stay): string => `${dayAndMonth(stay.checkIn)} – ${dayAndMonth(Booking.endOf(stay))}`

/** "5/3 → 8/3/2026": the same with the year */
export function stayDatesWithYear(stay: Stay): string {
  const end = Booking.endOf(stay)
  return `${dayAndMonth(stay.checkIn)} → ${dayAndMonth(end)}/${end.getFullYear()}`
}

/** "5/3 – 8/3": from the first blocked day to the last, and "5/3" for a single one */
export function blockDates({ checkIn, checkOut }: Stay): string {
  const [first, last] = [dayAndMonth(checkIn), dayAndMonth(checkOut)]
  return first === last ? first : `${first} – ${last}`
}
