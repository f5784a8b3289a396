import type { House } from './House.ts'
import { listingOptions } from './listingOptions.ts'
import { readFlag } from './readFlag.ts'

const utilities: readonly string[] = Object.values(listingOptions.landUtilities)
const surroundings: readonly string[] = Object.values(listingOptions.landProximity)

/**
 * The utilities of a new plot, and what lies near it. Both are stored in one list, utilities first, each in the order
 * in which the owner ticked them; water and electricity may belong to either. An edited plot has flags for both
 * instead, and its list is out of date.
 */
export function plotAmenities({ listingType, amenities, utilities: flags }: House) {
  const isEdited = flags !== null && Object.values(flags).every(readFlag)
  const isTold = (key: string) => [...utilities, ...surroundings].includes(key)
  const held = listingType === 'land' && !isEdited ? amenities.filter(isTold) : []
  const firstNear = held.findIndex((key, place) => !utilities.includes(key) || held.indexOf(key) < place)
  const end = firstNear < 0 ? held.length : firstNear
  return { utilities: held.slice(0, end), surroundings: held.slice(end) }
}
