import type { OwnerPlan } from './quotas.ts'
import { freePlanIn } from './resolvePlanByName.ts'

/** May a new listing of this owner get a place on the map? */
export function mapLocationAllowed({ plans, currentPlan, freeMode }: OwnerPlan): boolean {
  if (freeMode || !currentPlan) return freeMode
  return currentPlan.appearsOnMap || (currentPlan.isFree && freePlanIn(plans).appearsOnMap)
}
