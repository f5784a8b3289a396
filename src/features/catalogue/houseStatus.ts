import type { DayStatus } from '../../core/houses/filterHouses.ts'
import type { House } from '../../core/houses/House.ts'
import { statusLabels } from '../../core/houses/ListFilters.ts'

/**
 * The text of a card's status label. A rental has none while it is unknown whether it is free. "Booked" alone would send
 * away guests who plan for a later month.
 */
export function houseStatusLabel(house: House, status: DayStatus): string | undefined {
  const { listingType, isSold, transactionType } = house
  if (listingType === 'rent') return status === 'booked' ? 'محجوز اليوم' : status && statusLabels[status]
  if (isSold) return statusLabels.sold
  if (transactionType === 'exchange') return 'تبادل'
  return listingType === 'land' ? 'أرض' : 'للبيع'
}

/** The accent of a card. A sold listing keeps the colour of its kind. */
export function houseStatusColor({ listingType, transactionType }: House, status: DayStatus): string {
  if (listingType === 'rent') return status === 'booked' ? 'var(--error)' : 'var(--success)'
  if (transactionType === 'exchange') return 'var(--info)'
  return listingType === 'land' ? 'var(--success)' : 'var(--violet)'
}
