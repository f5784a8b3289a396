import type { Store } from '../backend/session.ts'
import { currentModeCell } from '../people/AuthController.ts'
import { feedControllerCell } from './FeedController.ts'
import { mapHousesControllerCell } from './MapHousesController.ts'
import { knownOwnListingsCell, ownListingsControllerCell } from './OwnListingsController.ts'

/** Call after a sign-in. */
export async function loadHouses(store: Store): Promise<void> {
  store.get(mapHousesControllerCell).follow()
  if (store.get(currentModeCell) === 'renter') void store.get(ownListingsControllerCell).refresh()
  await store.get(feedControllerCell).load()
}

/** Shows the houses that the device has kept, however old, where a list is still empty. Reads again what is too old. */
export function restoreCachedHouses(store: Store): void {
  const isOwner = store.get(currentModeCell) === 'renter'
  if (isOwner && !store.get(knownOwnListingsCell).value?.length) void store.get(ownListingsControllerCell).refresh()
  store.get(feedControllerCell).restore()
  store.get(mapHousesControllerCell).restore()
}
