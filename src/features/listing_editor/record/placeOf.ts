import { countryProfileFor } from '../../../core/houses/countryProfiles.ts'

export interface TypedPlace {
  readonly country: string
  readonly wilaya: string
  readonly city: string
}

/** The wilaya, or the city where the app knows no regions: what the form shows, and nothing that it only remembers. */
export function placeOf({ country, wilaya, city }: TypedPlace): string {
  const { regions } = countryProfileFor(country)
  if (!regions.length) return city.trim()
  return regions.includes(wilaya) ? wilaya : ''
}
