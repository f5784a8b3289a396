import type { House } from '../houses/House.ts'

type Pricing = Pick<House, 'price' | 'pricingMode' | 'extraPeopleAfter' | 'extraCharge'>

/** The price of a stay and the parts of which it consists, all in whole units of the house's currency. */
export interface StayPrice {
  readonly nights: number
  readonly basePrice: number
  /** True if the price is the same for any number of guests. */
  readonly isFlat: boolean
  /** The number of guests beyond those that the base price covers. */
  readonly extraPersons: number
  /** The price of each extra guest for each night. */
  readonly extraCharge: number
  readonly extraPerNight: number
  readonly pricePerNight: number
  readonly totalPrice: number
}

/** The database calculates by the same rule, and refuses a request with another total. */
export function stayPrice(house: Pricing, nights: number, guests: number): StayPrice {
  const { price: basePrice, pricingMode, extraPeopleAfter, extraCharge } = house
  const isFlat = pricingMode === 'noFees'
  const extraPersons = isFlat || extraPeopleAfter <= 0 ? 0 : Math.max(guests - extraPeopleAfter, 0)
  const extraPerNight = extraPersons * extraCharge
  const pricePerNight = basePrice + extraPerNight
  const totalPrice = nights * pricePerNight
  return { nights, basePrice, isFlat, extraPersons, extraCharge, extraPerNight, pricePerNight, totalPrice }
}
