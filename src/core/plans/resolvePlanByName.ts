import { isRow } from '../backend/row.ts'
import { defaultPlans } from './defaultPlans.ts'
import { Plan } from './Plan.ts'

export const freePlanIn = (plans: readonly Plan[]): Plan => plans.find((plan) => plan.isFree) ?? defaultPlans[0]

/** A plan that an admin made for one person, under the two names that it is stored by. */
export const isCustomPlan = (name: string): boolean => name === 'مخصصة' || name.toLowerCase() === 'custom'

/**
 * The plan that an account's plan name stands for. "Pro Annual" is a Pro; a name that says nothing is the free plan.
 *
 * Four functions find a plan by its name. For a name that no plan has they answer differently on purpose, since each
 * asks for somebody else:
 * - `resolvePlanByName`, for an account: the free plan. Every account has a plan, and an unknown name buys nothing.
 * - `planOfListing`, for a listing of the user's own: the user's current plan. One that was made for this user alone is
 *   in no list, and its listings bear its name.
 * - `planForName`, for any owner's listing: none, by which nothing is hidden. The plan may have been made for that owner,
 *   and this device cannot read it.
 * - `chosenPlan`, for what an admin gives a user: an error. Nothing is given on a guess.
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
