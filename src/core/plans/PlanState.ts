import type { Plan } from './Plan.ts'

/** What the signed-in owner's plan is today, and what else can be chosen. */
export interface PlanState {
  /** The catalogue: the built-in plans until the backend's have been read. */
  readonly plans: readonly Plan[]
  /** What the signed-in user's listings stand under today: the free plan when his own has ended. */
  readonly currentPlan: Plan | null
  /** None for the free plan. In free mode the end that it would have if that mode ended now. */
  readonly planExpiresAt: Date | null
  readonly freeMode: boolean
  /** Milliseconds of the paid plan that wait for the end of free mode. */
  readonly remainingTimeAtFreeze: number | null
}
