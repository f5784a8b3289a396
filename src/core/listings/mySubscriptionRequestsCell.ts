import { atom } from 'jotai/vanilla'
import { liveCell } from '../backend/liveCell.ts'
import { text } from '../backend/row.ts'
import type { Store } from '../backend/session.ts'
import { hasJustRefreshed, ownerRefreshTickCell, refreshOwnerData } from '../houses/refreshOwnerData.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import type { SubscriptionRequest } from '../plans/SubscriptionRequest.ts'
import { planPaymentServiceCell } from '../plans/SupabasePaymentService.ts'

/**
 * The signed-in owner's requests for plans, the newest first. While this is watched, the owner's plan and listings are
 * read again after each decision of an admin.
 */
export const mySubscriptionRequestsCell = liveCell({
  table: 'subscription_requests',
  filter: (store) => `user_id=eq.${store.get(currentUserIdCell)}`,
  tick: ownerRefreshTickCell,
  async read(store) {
    const requests = await store
      .get(planPaymentServiceCell)
      .fetchSubscriptionRequestsForUser(store.get(currentUserIdCell))
    if (hasDecisions(store, requests)) void refreshOwnerData(store)
    return requests
  },
  // A request that is accepted and taken back at once looks as it did before, but the plan may have been read in
  // between.
  onChange: (store, { id }) => store.set(seenStatusesCell, (seen) => new Map(seen).set(text(id), '')),
})

/** Kept for the session, so that a decision made while nobody watched is noticed at the next reading. */
const seenStatusesCell = atom<ReadonlyMap<string, string> | undefined>(undefined)

function hasDecisions(store: Store, requests: readonly SubscriptionRequest[]): boolean {
  const seen = store.get(seenStatusesCell)
  store.set(seenStatusesCell, new Map(requests.map(({ id, status }) => [id, status])))
  if (seen) return requests.some(({ id, status }) => status !== (seen.get(id) ?? 'pending'))
  // At the first reading the app's plan may be hours old, and an accepted request may have changed it since.
  return requests.some(({ status }) => status === 'accepted') && !hasJustRefreshed(store)
}
