import type { AppUser } from '../people/AppUser.ts'
import { isPaidPlan } from './Plan.ts'

const day = 86_400_000

type PlanFields = Pick<
  AppUser,
  'subscriptionPlan' | 'subscriptionDaysLeft' | 'subscriptionActivatedAt' | 'planExpiresAt'
>

/**
 * The milliseconds left of a user's paid plan; 0 when it has ended, and for the free plan. In free mode time stands
 * still: since `freeSince`, or since the purchase of a plan that was bought later.
 */
export function planTimeLeft(user: PlanFields, freeSince: Date | null): number {
  const { subscriptionPlan, subscriptionActivatedAt, planExpiresAt } = user
  if (!isPaidPlan(subscriptionPlan)) return 0
  if (!planExpiresAt) return user.subscriptionDaysLeft * day
  const countedFrom = freeSince ? Math.max(+freeSince, +(subscriptionActivatedAt ?? 0)) : Date.now()
  return Math.max(+planExpiresAt - countedFrom, 0)
}

export const planDaysLeft = (user: PlanFields, freeSince: Date | null): number =>
  Math.ceil(planTimeLeft(user, freeSince) / day)
