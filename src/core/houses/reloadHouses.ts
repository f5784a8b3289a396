import type { Store } from '../backend/session.ts'
import { feedControllerCell } from './FeedController.ts'
import { mapHousesControllerCell } from './MapHousesController.ts'

/** For whoever has changed what houses stand under: the list and the map follow. */
export function reloadHouses(store: Store): void {
  void store.get(mapHousesControllerCell).refresh({ force: true })
  void store.get(feedControllerCell).refresh({ force: true })
}
