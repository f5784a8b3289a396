import type { Plan } from './Plan.ts'

/** How long a plan runs that is given now: a free one has no end, a paid one without days would never be in force. */
export function planDays({ isFree }: Plan, days: number | undefined): number {
  if (isFree) return 0
  return days && days > 0 ? days : 30
}
