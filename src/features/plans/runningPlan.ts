import type { Plan } from '../../core/plans/Plan.ts'
import type { PlanState } from '../../core/plans/PlanState.ts'

const day = 86_400_000

/** The paid plan that runs at this moment, and its whole days that are left. */
export function runningPlan({
  currentPlan,
  planExpiresAt,
}: Pick<PlanState, 'currentPlan' | 'planExpiresAt'>): { plan: Plan; daysLeft: number } | undefined {
  if (!currentPlan || currentPlan.isFree || !planExpiresAt) return undefined
  const timeLeft = +planExpiresAt - Date.now()
  return timeLeft > 0 ? { plan: currentPlan, daysLeft: Math.floor(timeLeft / day) } : undefined
}
