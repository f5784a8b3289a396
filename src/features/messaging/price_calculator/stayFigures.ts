import { stayPrice } from '../../../core/bookings/stayPrice.ts'
import type { House } from '../../../core/houses/House.ts'

/** The price of a stay by its nights and guests, without dates. A house without a price costs nothing. */
export function stayFigures(house: House, nights: number, clients: number) {
  const isPriced = house.price >= 1
  const price = stayPrice(
    isPriced ? house : { ...house, price: 0, pricingMode: 'noFees', extraCharge: 0 },
    nights,
    clients,
  )
  const minimumNights = isPriced ? house.minimumStayDays : 1
  return {
    ...price,
    minimumNights,
    isTooShort: nights < minimumNights,
    isNegotiable: isPriced && house.priceNegotiable,
    rules: isPriced ? house.rentalRules : '',
  }
}
