import type { House } from '../../../core/houses/House.ts'

/** What so many nights for so many people cost, without dates. A house without a price costs nothing. */
export function stayFigures(house: House, nights: number, clients: number) {
  const isPriced = house.price >= 1
  const basePrice = isPriced ? house.price : 0
  const hasExtras = isPriced && house.pricingMode !== 'noFees'
  const extraCharge = isPriced ? house.extraCharge : 0
  const minimumNights = isPriced ? house.minimumStayDays : 1
  const limit = hasExtras && house.extraPeopleAfter > 0 ? house.extraPeopleAfter : Number.POSITIVE_INFINITY
  const extraClients = Math.max(0, clients - limit)
  const extraPerNight = extraClients * extraCharge
  const pricePerNight = basePrice + extraPerNight
  return {
    basePrice,
    hasExtras,
    extraCharge,
    extraClients,
    extraPerNight,
    pricePerNight,
    total: nights * pricePerNight,
    minimumNights,
    isTooShort: nights < minimumNights,
    isNegotiable: isPriced && house.priceNegotiable,
    rules: isPriced ? house.rentalRules : '',
  }
}
