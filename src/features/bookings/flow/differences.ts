import { departureOf } from '../../../app/houses/chooseDay.ts'
import type { Booking } from '../../../core/bookings/Booking.ts'
import { BookingForm } from './BookingForm.ts'
import { fullDate } from './fullDate.ts'

/** The details that the guest can choose, with their labels in the form. He can't choose the price. */
const wishes: readonly [label: string, read: (form: BookingForm) => string][] = [
  ['الوصول', ({ checkIn = '' }) => fullDate(checkIn)],
  ['المغادرة', (form) => fullDate(departureOf(form) ?? '')],
  ['عدد الضيوف', ({ guests }) => String(guests)],
  ['نوع الضيوف', ({ guestType }) => guestType],
  ['الاسم', ({ name }) => name],
  ['الهاتف', ({ phone }) => phone],
  ['البلد', ({ country }) => country],
  ['طلبات خاصة', ({ requests }) => requests],
]

export interface Difference {
  readonly label: string
  readonly sent: string
  readonly typed: string
}

/** The fields in which the form differs from a booking that was sent from it earlier. */
export function differences(booking: Booking, form: BookingForm): Difference[] {
  const [sent, typed] = [BookingForm.of(booking), BookingForm.tidy(form)]
  return wishes
    .map(([label, read]) => ({ label, sent: read(sent), typed: read(typed) }))
    .filter((wish) => wish.sent !== wish.typed)
}
