import type { Plan } from './Plan.ts'
import { isPaidPlan } from './Plan.ts'
import type { OwnerPlan } from './quotas.ts'
import { freePlanIn } from './resolvePlanByName.ts'

/** True if a new listing of this owner may have a place on the map. */
export function mapLocationAllowed({ plans, currentPlan, freeMode }: OwnerPlan): boolean {
  if (freeMode || !currentPlan) return freeMode
  return currentPlan.appearsOnMap || (currentPlan.isFree && freePlanIn(plans).appearsOnMap)
}

/**
 * The plan that one of this owner's listings is under. `resolvePlanByName` says why an unknown name gives the current
 * plan.
 */
export function planOfListing({ plans, currentPlan }: OwnerPlan, ownerPlanName: string | null): Plan {
  if (!isPaidPlan(ownerPlanName)) return freePlanIn(plans)
  const name = ownerPlanName.toLowerCase()
  return plans.find((plan) => plan.name.toLowerCase() === name) ?? currentPlan ?? freePlanIn(plans)
}

/** True if this listing may be on the map: because of its own plan, or because of its owner's. */
export const listingMapAllowed = (owner: OwnerPlan, ownerPlanName: string | null): boolean =>
  owner.freeMode || planOfListing(owner, ownerPlanName).appearsOnMap || !!owner.currentPlan?.appearsOnMap
