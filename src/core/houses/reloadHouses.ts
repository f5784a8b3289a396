import type { Store } from '../backend/session.ts'
import { feedControllerCell } from './FeedController.ts'
import { mapHousesControllerCell } from './MapHousesController.ts'

/** Reads the list and the map again. Call after a change that shows or hides houses, such as of a plan or free mode. */
export function reloadHouses(store: Store): void {
  void store.get(mapHousesControllerCell).refresh({ force: true })
  void store.get(feedControllerCell).refreshAtStart()
}
