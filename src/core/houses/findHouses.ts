import type { Store } from '../backend/session.ts'
import { attempt } from '../tools/attempt.ts'
import { heldHousesControllerCell } from './HeldHousesController.ts'
import { feedColumns, houseServiceCell } from './HouseService.ts'
import type { ListFilters } from './ListFilters.ts'

/**
 * Asks the backend for the first houses that match, and holds them; the list of the Houses tab stays as it is. Answers
 * whether it was reached.
 */
export async function findHouses(store: Store, filters: ListFilters): Promise<boolean> {
  const houses = await attempt('[MapScreen] search failed: ', () => store.get(houseServiceCell).getHouses(filters))
  if (houses) store.get(heldHousesControllerCell).hold(houses, feedColumns)
  return !!houses
}
