import type { Store } from '../backend/session.ts'
import type { House } from './House.ts'
import { houseServiceCell } from './HouseService.ts'
import { mapHousesControllerCell } from './MapHousesController.ts'
import { knownOwnListingsCell } from './OwnListingsController.ts'
import { refreshOwnerData } from './refreshOwnerData.ts'

/**
 * Stores a new listing, and returns it as it is then. With each write the backend decides anew which of the owner's
 * listings have a place in the plan; a listing without one is disabled. `sent` is how the listing was sent before, in
 * tries without an answer: if one has arrived, only what differs from them is written.
 */
export async function addHouse(store: Store, house: House, sent: readonly House[] = []): Promise<House> {
  const service = store.get(houseServiceCell)
  const isNew = await service.addHouse(house)
  if (!isNew) for (const before of sent) await service.updateHouse(before, house)
  void store.get(mapHousesControllerCell).refresh({ force: true })
  await refreshOwnerData(store)
  const { value = [], reading } = store.get(knownOwnListingsCell)
  const stored = reading === 'done' && value.find(({ id }) => id === house.id)
  if (!stored) throw new Error('The new listing could not be read')
  return stored
}
