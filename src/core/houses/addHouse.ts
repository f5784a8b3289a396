import type { Store } from '../backend/session.ts'
import type { House } from './House.ts'
import { houseServiceCell } from './HouseService.ts'
import { mapHousesControllerCell } from './MapHousesController.ts'
import { knownOwnListingsCell } from './OwnListingsController.ts'
import { refreshOwnerData } from './refreshOwnerData.ts'

/**
 * Stores a new listing, and returns it as it is then. With each write the backend decides anew which of the owner's
 * listings have a place in the plan; a listing without one is disabled.
 */
export async function addHouse(store: Store, house: House): Promise<House> {
  await store.get(houseServiceCell).addHouse(house)
  void store.get(mapHousesControllerCell).refresh({ force: true })
  await refreshOwnerData(store)
  const { value = [], reading } = store.get(knownOwnListingsCell)
  const stored = reading === 'done' && value.find(({ id }) => id === house.id)
  if (!stored) throw new Error('The new listing could not be read')
  return stored
}
