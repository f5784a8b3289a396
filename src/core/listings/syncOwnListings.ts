import type { Store } from '../backend/session.ts'
import { refreshOwnerData } from '../houses/refreshOwnerData.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { configServiceCell } from '../settings/SupabaseConfigService.ts'
import { attempt } from '../tools/attempt.ts'
import { refreshPlaces } from './refreshPlaces.ts'

/**
 * Call when an owner opens the listings: the backend disables those that the plan no longer allows, and enables those
 * for which it has room again.
 */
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
