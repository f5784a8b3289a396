import type { Store } from '../backend/session.ts'
import { attempt } from '../tools/attempt.ts'
import { heldHousesControllerCell } from './HeldHousesController.ts'
import type { House } from './House.ts'
import { feedColumns, houseServiceCell } from './HouseService.ts'
import { ListFilters } from './ListFilters.ts'

const pageSize = 100
const mostPages = 10

/**
 * Asks the backend for the houses that match, and holds them; the list of the Houses tab stays as it is. They come page
 * after page while the caller still wants them: a thousand at most, and only the first ones when nothing is narrowed.
 * Answers whether the backend was reached.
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
