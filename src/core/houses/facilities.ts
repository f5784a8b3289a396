import type { Row } from '../backend/row.ts'
import type { House } from './House.ts'
import { plotAmenities } from './plotAmenities.ts'
import { readFlag } from './readFlag.ts'

const heldKeys = (flags: Row | null) => Object.keys(flags ?? {}).filter((key) => readFlag(flags?.[key]))

/** A plot that was edited has lists of its own. An older one has the same facts among its amenities. */
const firstFilled = (keys: string[], otherwise: string[]) => (keys.length ? keys : otherwise)

/** What a property is connected to. */
export const utilitiesOf = (house: House): string[] =>
  firstFilled(heldKeys(house.utilities), plotAmenities(house).utilities)

/** What lies near it. */
export const surroundingsOf = (house: House): string[] =>
  firstFilled(heldKeys(house.nearbyServices), plotAmenities(house).surroundings)
