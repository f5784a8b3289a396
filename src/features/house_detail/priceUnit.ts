import type { House } from '../../core/houses/House.ts'
import { formatPriceWithCurrency } from '../../core/houses/prices.ts'

/** What the price is for: a night, or the whole, whose price by the square metre tells more. */
export function priceUnit({ listingType, price, areaSqm, country }: House): string {
  if (listingType === 'rent') return '/ليلة'
  const perSquareMetre = areaSqm && areaSqm > 0 ? Math.round(price / areaSqm) : 0
  return perSquareMetre > 0 ? `${formatPriceWithCurrency(perSquareMetre, country)}/م²` : 'السعر الكلي'
}
