import type { Store } from '../backend/session.ts'
import type { House } from './House.ts'
import { houseServiceCell } from './HouseService.ts'
import { mapHousesControllerCell } from './MapHousesController.ts'
import { knownOwnListingsCell } from './OwnListingsController.ts'
import { refreshOwnerData } from './refreshOwnerData.ts'

interface Added {
  /** As the backend keeps it: disabled when the owner's plan has no place for it. */
  readonly stored: House
  /** False if a listing with this id was there already. It stays as it is. */
  readonly isNew: boolean
}

/** Stores a new listing. The backend then decides anew which of the owner's listings have a place in the plan. */
export async function addHouse(store: Store, house: House): Promise<Added> {
  const isNew = await store.get(houseServiceCell).addHouse(house)
  void store.get(mapHousesControllerCell).refresh({ force: true })
  await refreshOwnerData(store)
  const { value = [], reading } = store.get(knownOwnListingsCell)
  const stored = reading === 'done' && value.find(({ id }) => id === house.id)
  if (!stored) throw new Error('The new listing could not be read')
  return { stored, isNew }
}
