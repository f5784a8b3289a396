import type { AppUser } from '../../core/people/AppUser.ts'
import { Plan } from '../../core/plans/Plan.ts'
import { planDaysLeft } from '../../core/plans/planTimeLeft.ts'
import { houseLimitText } from '../../core/plans/quotas.ts'
import { isCustomPlan, resolvePlanByName } from '../../core/plans/resolvePlanByName.ts'
import { counted } from '../../core/tools/counted.ts'
import { readWholeNumber } from '../../core/tools/readNumbers.ts'

/** The values that an admin types for one user's own plan. */
export interface CustomPlanForm {
  readonly days: string
  readonly price: string
  readonly houses: string
  readonly pictures: string
}

export const usualCustomPlan: CustomPlanForm = { days: '30', price: '0', houses: '999999', pictures: '6' }

/** The dialog's values before the admin types: those of the user's own plan, else the usual ones. */
export function presentCustomPlan(user: AppUser, freeSince: Date | null): CustomPlanForm {
  const { subscriptionPlan, customPlan: stored } = user
  if (!subscriptionPlan || !isCustomPlan(subscriptionPlan)) return usualCustomPlan
  const { priceDa, houses, maxHousePics } = resolvePlanByName(subscriptionPlan, [], stored)
  return {
    days: String(planDaysLeft(user, freeSince) || usualCustomPlan.days),
    price: String(priceDa),
    houses: String(houses),
    pictures: String(maxHousePics),
  }
}

/** A plan that is made for one user. A field without a number gets its usual value. */
export function customPlan(typed: CustomPlanForm, userName: string): Plan {
  const number = (field: keyof CustomPlanForm) => readWholeNumber(typed[field]) ?? Number(usualCustomPlan[field])
  const [houses, pictures] = [number('houses'), number('pictures')]
  return Plan.fromJson({
    name: 'مخصصة',
    priceDa: number('price'),
    houses,
    days: number('days') || Number(usualCustomPlan.days),
    icon: 'home',
    colorHex: '#00BCD4',
    desc: `خطة مخصصة لـ ${userName}`,
    features: [
      houseLimitText(houses),
      `${counted(pictures, 'صورة')} للبيت`,
      'علامة VIP',
      'بحث ذو أولوية (هدية مجانية)',
    ],
    hasVIPMarker: true,
    hasPrioritySearch: true,
    boostScore: 150, // as the largest plan of the catalogue
    appearsOnMap: true,
    canSell: true,
    canListLand: true,
    maxCoverPics: 1,
    maxHousePics: pictures,
  })
}
