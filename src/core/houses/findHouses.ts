import type { Store } from '../backend/session.ts'
import { attempt } from '../tools/attempt.ts'
import { heldHousesControllerCell } from './HeldHousesController.ts'
import type { House } from './House.ts'
import { feedColumns, houseServiceCell } from './HouseService.ts'
import { ListFilters } from './ListFilters.ts'

const pageSize = 100
const mostPages = 10

/**
 * Reads the matching houses from the backend, and holds them; the list of the Houses tab stays as it is. It goes on
 * page after page while `isWanted` says so: a thousand houses at most, and only the first page when there is no filter.
 * Returns whether the backend answered.
 */
export async function findHouses(store: Store, filters: ListFilters, isWanted: () => boolean): Promise<boolean> {
  let after: House | undefined
  for (let page = 0; page < mostPages && isWanted(); page++) {
    const houses = await attempt('[MapScreen] search failed: ', () =>
      store.get(houseServiceCell).getHouses(filters, { after, pageSize }),
    )
    if (!houses) return false
    store.get(heldHousesControllerCell).hold(houses, feedColumns)
    after = houses.at(-1)
    if (houses.length < pageSize || ListFilters.isWhole(filters)) break
  }
  return true
}
