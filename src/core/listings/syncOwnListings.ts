import type { Store } from '../backend/session.ts'
import { refreshOwnerData } from '../houses/refreshOwnerData.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { configServiceCell } from '../settings/SupabaseConfigService.ts'
import { attempt } from '../tools/attempt.ts'
import { refreshPlaces } from './refreshPlaces.ts'

/** As an owner comes to his listings: what his plan no longer allows has gone off, and what it has room for is on. */
export async function syncOwnListings(store: Store): Promise<void> {
  const userId = store.get(currentUserIdCell)
  if (!userId) return
  const [changes] = await Promise.all([
    attempt('[HouseController.enforceSellListingRules] failed: ', () =>
      store.get(configServiceCell).enforcePlanQuotasForUser(userId),
    ),
    refreshPlaces(store),
  ])
  if (changes && changes.disabled + changes.reenabled + changes.reassigned > 0) await refreshOwnerData(store)
}
