import { isPaidPlan, type Plan } from './Plan.ts'
import type { PlanState } from './PlanState.ts'
import { freePlanIn } from './resolvePlanByName.ts'

type Rules = Pick<PlanState, 'plans' | 'freeMode'>

/** The plan that a listing of any owner is under. `resolvePlanByName` says why an unknown name gives `undefined`. */
export function planForName(plans: readonly Plan[], name: string | null): Plan | undefined {
  if (!isPaidPlan(name)) return freePlanIn(plans)
  return plans.find((plan) => plan.name.toLowerCase() === name.toLowerCase())
}

const allows = (what: 'canSell' | 'canListLand') => (rules: Rules, ownerPlanName: string | null) => {
  if (rules.freeMode) return true
  const plan = planForName(rules.plans, ownerPlanName)
  return !plan || (!plan.isFree && plan[what])
}

export const planAllowsSale = allows('canSell')
export const planAllowsLand = allows('canListLand')

/** True if the paid plan under which a listing was published has ended. */
export function isHiddenForExpiredPlan(
  { ownerPlanName, planExpiresAt }: { readonly ownerPlanName: string | null; readonly planExpiresAt: Date | null },
  { freeMode }: Rules,
): boolean {
  return !freeMode && isPaidPlan(ownerPlanName) && !!planExpiresAt && planExpiresAt < new Date()
}
