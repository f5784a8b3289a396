import type { Plan } from './Plan.ts'

/**
 * How many days a plan runs when it is given now. A free one has no end. A paid one without days would never be in
 * force, so it gets 30.
 */
export function planDays({ isFree }: Plan, days: number | undefined): number {
  if (isFree) return 0
  return days && days > 0 ? days : 30
}
