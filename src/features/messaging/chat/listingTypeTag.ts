import type { House } from '../../../core/houses/House.ts'

/** The tag with the kind of offer, for the house of a conversation. */
export function listingTypeTag(house: Pick<House, 'listingType' | 'transactionType'> | undefined) {
  if (!house) return undefined
  if (house.listingType === 'rent') return { text: 'إيجار', color: 'var(--success)' }
  if (house.transactionType === 'exchange') return { text: 'تبادل', color: 'var(--primary)' }
  if (house.listingType === 'land') return { text: 'أرض', color: 'var(--warning)' }
  return { text: 'للبيع', color: 'var(--secondary)' }
}
