import type { Plan } from './Plan.ts'

/** The signed-in owner's plan today, and the plans on offer. */
export interface PlanState {
  /** The catalogue: the built-in plans until the backend's have been read. */
  readonly plans: readonly Plan[]
  /** The plan that the signed-in user's listings are under today: the free plan when a paid one has ended. */
  readonly currentPlan: Plan | null
  /** `null` for the free plan. In free mode, the end that the plan would have if free mode ended now. */
  readonly planExpiresAt: Date | null
  readonly freeMode: boolean
  /** In free mode: the milliseconds left of the paid plan. They run on when free mode ends. */
  readonly remainingTimeAtFreeze: number | null
}
