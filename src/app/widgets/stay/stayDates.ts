import type { Stay } from '../../../core/bookings/Booking.ts'

const dayAndMonth = (date: Date) => `${date.getDate()}/${date.getMonth() + 1}`

/** "5/3 – 8/3" */
export const stayDates = ({ checkIn, checkOut }: Stay): string => `${dayAndMonth(checkIn)} – ${dayAndMonth(checkOut)}`

/** "5/3 → 8/3/2026" */
export const stayDatesWithYear = ({ checkIn, checkOut }: Stay): string =>
  `${dayAndMonth(checkIn)} → ${dayAndMonth(checkOut)}/${checkOut.getFullYear()}`
