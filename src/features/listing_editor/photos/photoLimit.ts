import type { Plan } from '../../../core/plans/Plan.ts'

/** How many photos a listing may have beside its cover. */
export function photoLimit(plan: Plan, listingType: string, freeMode: boolean): number {
  if (freeMode) return 9
  return listingType !== 'rent' && plan.maxSellPics >= 1 ? plan.maxSellPics : plan.maxHousePics
}
