import type { Store } from '../backend/session.ts'
import { feedControllerCell } from './FeedController.ts'
import { mapHousesControllerCell } from './MapHousesController.ts'

/** Call after a change of what the houses depend on, such as a plan or the free mode: the list and the map follow. */
export function reloadHouses(store: Store): void {
  void store.get(mapHousesControllerCell).refresh({ force: true })
  void store.get(feedControllerCell).refreshAtStart()
}
