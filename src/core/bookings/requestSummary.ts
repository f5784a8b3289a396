import { currencyLabelFor } from '../houses/prices.ts'
import { Booking } from './Booking.ts'

const months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec']
const shortDate = (date: Date) => `${months[date.getMonth()]} ${date.getDate()}`

/** The text of a request in the chat. Old request cards are read back from this text, so keep its form. */
export function requestSummary(booking: Booking): string {
  const { houseTitle, houseCountry, checkIn, guestCount, guestType, country, totalPrice, phone, requests } = booking
  const facts = [
    `${guestCount} guests`,
    guestType,
    `from ${country}`,
    `${totalPrice}${currencyLabelFor(houseCountry)} total`,
    phone && `Phone: ${phone}`,
  ]
  return [
    `📅 Booking request: ${houseTitle}`,
    `${shortDate(checkIn)} – ${shortDate(Booking.endOf(booking))}`,
    facts.filter(Boolean).join(' · '),
    ...(requests ? [`📝 Requests: ${requests}`] : []),
  ].join('\n')
}
