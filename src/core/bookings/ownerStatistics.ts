import type { House } from '../houses/House.ts'
import { Booking } from './Booking.ts'
import type { BookingFigures, OwnerBusiness } from './ownerBusinessCell.ts'
import { stayCurrency } from './stayCurrency.ts'

const total = <T>(records: readonly T[], value: (record: T) => number): number =>
  records.reduce((sum, record) => sum + value(record), 0)
const share = (part: number, whole: number): number => (whole ? part / whole : 0)

/** The figures that need only an owner's listings. */
export function listingStatistics(listings: readonly House[]) {
  const ofType = (type: string) => listings.filter(({ listingType }) => listingType === type)
  const rentals = ofType('rent')
  const offers = listings.filter(({ listingType }) => listingType !== 'rent')
  const views = total(listings, (house) => house.views)
  return {
    listings: listings.length,
    views,
    viewsPerListing: share(views, listings.length),
    rentals: rentals.length,
    sales: ofType('sell').length,
    plots: ofType('land').length,
    /** All that is not for rent. */
    offers: offers.length,
    openOffers: offers.filter((house) => !house.isSold && house.isEnabled).length,
    soldOffers: offers.filter((house) => house.isSold).length,
    averageTrust: share(
      total(offers, (house) => house.listingTrustScore),
      offers.length,
    ),
    viewsPerOffer: share(
      total(offers, (house) => house.views),
      offers.length,
    ),
    viewsPerRental: share(
      total(rentals, (house) => house.views),
      rentals.length,
    ),
    mostSeen: listings.toSorted((one, other) => other.views - one.views).slice(0, 5),
  }
}

/** The figures of an owner's bookings, income and questions. The monthly ones are those of the given year. */
export function businessStatistics({ bookings, rooms }: OwnerBusiness, listings: readonly House[], year: number) {
  const completed = bookings.filter(({ status }) => status === 'completed')
  const typeOf = new Map(listings.map((house) => [house.id, house.listingType]))
  const isAboutOffer = (houseId: string | null) => (typeOf.get(houseId ?? '') ?? 'rent') !== 'rent'
  return {
    bookings: bookings.length,
    revenues: revenuesOf(completed, year),
    questions: rooms.length,
    questionsAboutOffers: rooms.filter(({ houseId }) => isAboutOffer(houseId)).length,
    questionsPerListing: share(rooms.length, listings.length),
    bookingsPerQuestion: share(bookings.length, rooms.length),
    monthlyBookings: byMonth(year, bookings, ({ createdAt }) => [createdAt, 1]),
  }
}

/** The income in one currency. */
interface Revenue {
  /** Of the currency, as "د.ج". */
  readonly symbol: string
  readonly total: number
  readonly perBooking: number
  readonly monthly: readonly number[]
}

/**
 * One entry for each currency, since houses stand in several countries. The currency with the most stays comes first;
 * without any stay it is the dinar.
 */
function revenuesOf(completed: readonly BookingFigures[], year: number): readonly Revenue[] {
  const symbols = completed.length ? [...new Set(completed.map(stayCurrency))] : [stayCurrency({ houseCountry: null })]
  const groups = symbols.map((symbol) => ({ symbol, paid: completed.filter((stay) => stayCurrency(stay) === symbol) }))
  groups.sort((one, other) => other.paid.length - one.paid.length)
  return groups.map(({ symbol, paid }) => {
    const sum = total(paid, ({ totalPrice }) => totalPrice)
    const monthly = byMonth(year, paid, (stay) => [Booking.endOf(stay), stay.totalPrice])
    return { symbol, total: sum, perBooking: share(sum, paid.length), monthly }
  })
}

function byMonth<T>(year: number, records: readonly T[], read: (record: T) => [day: Date, value: number]): number[] {
  const months = Array.from({ length: 12 }, () => 0)
  for (const [day, value] of records.map(read)) {
    if (day.getFullYear() === year) months[day.getMonth()] = (months[day.getMonth()] ?? 0) + value
  }
  return months
}
