import type { AppUser } from '../people/AppUser.ts'
import { AppError } from '../tools/AppError.ts'
import type { Plan } from './Plan.ts'
import { isCustomPlan, resolvePlanByName } from './resolvePlanByName.ts'

export const isFreeName = (name: string): boolean => name.toLowerCase() === 'free'

/** The names from which an admin can choose. */
export const offeredNames = (plans: readonly Plan[]): string[] =>
  plans.map(({ name }) => name).filter((name) => name && name !== 'بدون اشتراك')

/**
 * The plan that an admin gives a user by its name. The name of a custom plan renews the one that this user has. An
 * unknown name raises; `resolvePlanByName` says why.
 */
export function chosenPlan(name: string, plans: readonly Plan[], { customPlan }: Pick<AppUser, 'customPlan'>): Plan {
  const plan = isCustomPlan(name)
    ? resolvePlanByName(name, plans, customPlan)
    : plans.find((offered) => offered.name.toLowerCase() === name.toLowerCase())
  if (!plan) throw new AppError('الخطة غير موجودة')
  return plan
}
