import { liveRows } from '../backend/liveRows.ts'
import { SubscriptionRequest } from './SubscriptionRequest.ts'

/** The requests of all owners, the newest first. Those that were put away are only in `all_subscription_requests`. */
export const allSubscriptionRequestsCell = liveRows({
  table: 'subscription_requests',
  fromRow: SubscriptionRequest.fromJson,
  order: (one, other) => +(other.createdAt ?? 0) - +(one.createdAt ?? 0),
})
