import type { House } from './House.ts'
import { listingOptions } from './listingOptions.ts'
import { readFlag } from './readFlag.ts'

const utilities: readonly string[] = Object.values(listingOptions.landUtilities)
const surroundings: readonly string[] = Object.values(listingOptions.landProximity)

/**
 * What a new plot has and what lies near it, both in the order in which its owner ticked them. They are stored in one
 * list, the former first, where water and electricity may be either. An edited plot has flags for both, which name only
 * what there is: the list tells what once was.
 */
export function plotAmenities({ listingType, amenities, utilities: flags }: House) {
  const isEdited = flags !== null && Object.values(flags).every(readFlag)
  const isTold = (key: string) => [...utilities, ...surroundings].includes(key)
  const held = listingType === 'land' && !isEdited ? amenities.filter(isTold) : []
  const firstNear = held.findIndex((key, place) => !utilities.includes(key) || held.indexOf(key) < place)
  const end = firstNear < 0 ? held.length : firstNear
  return { utilities: held.slice(0, end), surroundings: held.slice(end) }
}
