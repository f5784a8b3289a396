import type { House } from '../../core/houses/House.ts'
import { statusLabels } from '../../core/houses/ListFilters.ts'

/** What the pill on a card says. */
export function houseStatusLabel({ listingType, isSold, transactionType }: House, isBookedToday: boolean): string {
  if (listingType === 'rent') return isBookedToday ? statusLabels.booked : statusLabels.available
  if (isSold) return statusLabels.sold
  if (transactionType === 'exchange') return 'تبادل'
  return listingType === 'land' ? 'أرض' : 'للبيع'
}

/** The accent of a card. A sold listing keeps the colour of its kind. */
export function houseStatusColor({ listingType, transactionType }: House, isBookedToday: boolean): string {
  if (listingType === 'rent') return isBookedToday ? 'var(--error)' : 'var(--success)'
  if (transactionType === 'exchange') return 'var(--info)'
  return listingType === 'land' ? 'var(--success)' : 'var(--violet)'
}
