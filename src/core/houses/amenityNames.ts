import { foldText } from '../tools/foldText.ts'
import { labelFor, listingOptions } from './listingOptions.ts'

/** The names that filters and older listings use, with the Arabic names that houses to rent hold. */
const arabicNames: Readonly<Record<string, string>> = {
  wifi: 'واي فاي',
  parking: 'موقف سيارات',
  ac: 'تكييف',
  kitchen: 'أواني مطبخ',
  pool: 'مسبح',
  garden: 'حديقة',
  'sea view': 'إطلالة بحرية',
  bbq: 'شواء',
  generator: 'مولد كهرباء',
  elevator: 'مصعد',
  security: 'أمن',
}

const { features, utilities, landUtilities, nearbyServices, landProximity, documents } = listingOptions
const ofSales = [features, utilities, landUtilities, nearbyServices, landProximity, documents]

const known = new Map<string, readonly string[]>()

/** All names of a stored amenity, in small letters: its code and its Arabic name, whichever of them is stored. */
export function amenityNames(stored: string): readonly string[] {
  let names = known.get(stored)
  if (!names) {
    const name = stored.toLowerCase()
    const codes = Object.keys(arabicNames).filter((code) => arabicNames[code] === name)
    names = [name, labelFor(name, arabicNames, ...ofSales), ...codes]
    known.set(stored, names)
  }
  return names
}

/** Every amenity that has other names than the stored one. Documents are stored as building_permit or buildingPermit. */
const stored = [
  ...new Set([
    ...Object.entries(arabicNames).flat(),
    ...ofSales.flatMap((options) => Object.values(options)).flatMap((code) => [code, code.replaceAll('_', '')]),
  ]),
]

/**
 * The stored amenities that a search word means, although it is not in their stored text. Folded, as in the database.
 */
export const amenitiesNamed = (word: string): string[] =>
  stored.map(foldText).filter((amenity, place) => {
    const names = amenityNames(stored[place] ?? '')
    return !amenity.includes(word) && names.some((name) => foldText(name).includes(word))
  })
