import type { AppUser } from '../people/AppUser.ts'
import { AppError } from '../tools/AppError.ts'
import type { Plan } from './Plan.ts'
import { isCustomPlan, resolvePlanByName } from './resolvePlanByName.ts'

export const isFreeName = (name: string): boolean => name.toLowerCase() === 'free'

/** The names among which an admin chooses. */
export const offeredNames = (plans: readonly Plan[]): string[] =>
  plans.map(({ name }) => name).filter((name) => name && name !== 'بدون اشتراك')

/** What a chosen name gives. The one of a custom plan renews what this user has; an unknown one gives nothing. */
export function chosenPlan(name: string, plans: readonly Plan[], { customPlan }: Pick<AppUser, 'customPlan'>): Plan {
  const plan = isCustomPlan(name)
    ? resolvePlanByName(name, plans, customPlan)
    : plans.find((offered) => offered.name.toLowerCase() === name.toLowerCase())
  if (!plan) throw new AppError('الخطة غير موجودة')
  return plan
}
