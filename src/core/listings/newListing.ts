import type { Row } from '../backend/row.ts'

/** The form in which the device keeps a listing that is being written. */
export const newListingForm = 'new_listing'

/** Texts that stand in the draft before the owner has typed any. */
const given: ReadonlySet<string> = new Set([
  ...['id', 'listingType', 'country', 'wilaya', 'propertyType', 'guestType', 'pricingMode'],
  ...['salePropertyType', 'landType', 'legalStatus', 'ownershipType'],
])

/** Is there anything in a draft that its owner would lose? The fields that he has changed say it as well as all. */
export function hasListingData(draft: Row): boolean {
  const { typeChosen, coverPhoto, photos } = draft
  const isTyped = ([name, value]: [string, unknown]) => typeof value === 'string' && value !== '' && !given.has(name)
  return (
    !!typeChosen || !!coverPhoto || (Array.isArray(photos) && photos.length > 0) || Object.entries(draft).some(isTyped)
  )
}
