import type { Row } from '../backend/row.ts'

/** The form in which the device keeps a listing that is being written. */
export const newListingForm = 'new_listing'

/** Text fields of a draft that already have a value before the owner types. */
const given: ReadonlySet<string> = new Set([
  ...['id', 'listingType', 'country', 'wilaya', 'propertyType', 'guestType', 'pricingMode'],
  ...['salePropertyType', 'landType', 'legalStatus', 'ownershipType'],
])

/** Whether a draft holds anything that its owner would lose. A draft with only its changed fields is enough. */
export function hasListingData(draft: Row): boolean {
  const { typeChosen, coverPhoto, photos } = draft
  const isTyped = ([name, value]: [string, unknown]) => typeof value === 'string' && value !== '' && !given.has(name)
  return (
    !!typeChosen || !!coverPhoto || (Array.isArray(photos) && photos.length > 0) || Object.entries(draft).some(isTyped)
  )
}
