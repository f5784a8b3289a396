import { Booking, type Stay } from '../../../core/bookings/Booking.ts'

const dayAndMonth = (date: Date) => `${date.getDate()}/${date.getMonth() + 1}`

/** "5/3 – 8/3", and "5/3" for a single day */
export function stayDates({ checkIn, checkOut }: Stay): string {
  const [first, last] = [dayAndMonth(checkIn), dayAndMonth(checkOut)]
  return first === last ? first : `${first} – ${last}`
}

/** "5/3 → 8/3/2026": from the arrival to the departure */
export function stayDatesWithYear(stay: Stay): string {
  const end = Booking.endOf(stay)
  return `${dayAndMonth(stay.checkIn)} → ${dayAndMonth(end)}/${end.getFullYear()}`
}
