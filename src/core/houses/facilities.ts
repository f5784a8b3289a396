import type { Row } from '../backend/row.ts'
import type { House } from './House.ts'
import { plotAmenities } from './plotAmenities.ts'
import { readFlag } from './readFlag.ts'

const heldKeys = (flags: Row | null) => Object.keys(flags ?? {}).filter((key) => readFlag(flags?.[key]))

/** A plot that was edited has lists of its own. An older one has the same facts among its amenities. */
const firstFilled = (keys: string[], otherwise: string[]) => (keys.length ? keys : otherwise)

/** The utilities that a property is connected to, such as water. */
export const utilitiesOf = (house: House): string[] =>
  firstFilled(heldKeys(house.utilities), plotAmenities(house).utilities)

/** The places near the property, such as a school. */
export const surroundingsOf = (house: House): string[] =>
  firstFilled(heldKeys(house.nearbyServices), plotAmenities(house).surroundings)
