import { isRow } from '../backend/row.ts'
import { defaultPlans } from './defaultPlans.ts'
import { Plan } from './Plan.ts'

export const freePlanIn = (plans: readonly Plan[]): Plan => plans.find((plan) => plan.isFree) ?? defaultPlans[0]

/** True for a plan that an admin made for one user. Such plans are stored under two names. */
export const isCustomPlan = (name: string): boolean => name === 'مخصصة' || name.toLowerCase() === 'custom'

/**
 * The plan of an account, by the name that the account holds. "Pro Annual" counts as "Pro".
 *
 * Four functions find a plan by its name. They treat an unknown name differently on purpose, so don't merge them:
 * - `resolvePlanByName`, for an account, returns the free plan: every account has a plan, and an unknown name buys
 *   nothing.
 * - `planOfListing`, for the signed-in owner's listings, returns the owner's current plan: a plan that was made for
 *   this owner alone is not in the catalogue, and the listings hold its name.
 * - `planForName`, for the listings of any owner, returns `undefined`, and the listing stays visible: the plan may have
 *   been made for that owner alone, and this device can't read it.
 * - `chosenPlan`, for the plan that an admin gives a user, raises: nothing is given on a guess.
 */
export function resolvePlanByName(name: string | null, plans: readonly Plan[], customPlan: unknown): Plan {
  if (name && isCustomPlan(name)) {
    const stored = isRow(customPlan) ? customPlan : { houses: 100, maxHousePics: 6, maxSellPics: 6 }
    return Plan.fromJson({ name, ...stored })
  }
  const wanted = (name || 'Free').toLowerCase()
  const paid = plans.filter((plan) => !plan.isFree)
  return (
    paid.find((plan) => plan.name.toLowerCase() === wanted) ??
    paid.find((plan) => wanted.includes(plan.name.toLowerCase())) ??
    freePlanIn(plans)
  )
}
