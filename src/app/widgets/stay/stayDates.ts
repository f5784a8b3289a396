import type { Stay } from '../../../core/bookings/Booking.ts'

const dayAndMonth = (date: Date) => `${date.getDate()}/${date.getMonth() + 1}`

/** "5/3 – 8/3", and "5/3" for a single day */
export function stayDates({ checkIn, checkOut }: Stay): string {
  const [first, last] = [dayAndMonth(checkIn), dayAndMonth(checkOut)]
  return first === last ? first : `${first} – ${last}`
}

/** "5/3 → 8/3/2026" */
export const stayDatesWithYear = ({ checkIn, checkOut }: Stay): string =>
  `${dayAndMonth(checkIn)} → ${dayAndMonth(checkOut)}/${checkOut.getFullYear()}`
