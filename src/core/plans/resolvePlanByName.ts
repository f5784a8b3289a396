import { isRow } from '../backend/row.ts'
import { defaultPlans } from './defaultPlans.ts'
import { Plan } from './Plan.ts'

export const freePlanIn = (plans: readonly Plan[]): Plan => plans.find((plan) => plan.isFree) ?? defaultPlans[0]

/** A plan that an admin made for one person, under the two names that it is stored by. */
export const isCustomPlan = (name: string): boolean => name === 'مخصصة' || name.toLowerCase() === 'custom'

/**
 * The plan that an account's plan name stands for. "Pro Annual" is a Pro; a name that says nothing is the free plan.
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
