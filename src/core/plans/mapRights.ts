import type { Plan } from './Plan.ts'
import { isPaidPlan } from './Plan.ts'
import type { OwnerPlan } from './quotas.ts'
import { freePlanIn } from './resolvePlanByName.ts'

/** May a new listing of this owner get a place on the map? */
export function mapLocationAllowed({ plans, currentPlan, freeMode }: OwnerPlan): boolean {
  if (freeMode || !currentPlan) return freeMode
  return currentPlan.appearsOnMap || (currentPlan.isFree && freePlanIn(plans).appearsOnMap)
}

/** What a listing of this owner stands under. A plan that was made for this owner alone is in no catalogue. */
export function planOfListing({ plans, currentPlan }: OwnerPlan, ownerPlanName: string | null): Plan {
  if (!isPaidPlan(ownerPlanName)) return freePlanIn(plans)
  const name = ownerPlanName.toLowerCase()
  return plans.find((plan) => plan.name.toLowerCase() === name) ?? currentPlan ?? freePlanIn(plans)
}

/** May this listing be on the map? Its own plan may put it there, or that of its owner. */
export const listingMapAllowed = (owner: OwnerPlan, ownerPlanName: string | null): boolean =>
  owner.freeMode || planOfListing(owner, ownerPlanName).appearsOnMap || !!owner.currentPlan?.appearsOnMap
