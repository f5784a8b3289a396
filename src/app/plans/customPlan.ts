import { Plan } from '../../core/plans/Plan.ts'
import { houseLimitText } from '../../core/plans/quotas.ts'
import { counted } from '../../core/tools/counted.ts'
import { readWholeNumber } from '../../core/tools/readNumbers.ts'

/** What an admin types for one user's own plan. */
export interface CustomPlanForm {
  readonly days: string
  readonly price: string
  readonly houses: string
  readonly pictures: string
}

export const usualCustomPlan: CustomPlanForm = { days: '30', price: '0', houses: '999999', pictures: '6' }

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
    appearsOnMap: true,
    canSell: true,
    canListLand: true,
    maxCoverPics: 1,
    maxHousePics: pictures,
  })
}
