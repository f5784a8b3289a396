import type { AppUser } from '../../../core/people/AppUser.ts'
import type { Plan } from '../../../core/plans/Plan.ts'
import { isCustomPlan, resolvePlanByName } from '../../../core/plans/resolvePlanByName.ts'
import { AppError } from '../../../core/tools/AppError.ts'

type PlanHolder = Pick<AppUser, 'subscriptionPlan' | 'customPlan'>

const none = 'بدون اشتراك'

/** What the admins call a user's plan: as it is stored. */
export const planLabelFor = ({ subscriptionPlan }: PlanHolder): string =>
  !subscriptionPlan || subscriptionPlan === none ? 'مجاني' : subscriptionPlan

export const isFreeName = (name: string): boolean => name.toLowerCase() === 'free'

/** A plan that nobody pays for never ends. */
export const isUnlimitedPlan = (user: PlanHolder): boolean =>
  planLabelFor(user) === 'مجاني' || isFreeName(planLabelFor(user))

const colors: Readonly<Record<string, string>> = {
  premium: 'var(--gold)',
  agency: 'var(--gold)',
  pro: 'var(--primary)',
  starter: 'var(--primary)',
  standard: 'var(--success)',
  custom: 'var(--secondary)',
}
export const planBadgeColor = (label: string): string => colors[label.toLowerCase()] ?? 'var(--text-secondary)'

/** The names among which an admin chooses. */
export const offeredNames = (plans: readonly Plan[]): string[] =>
  plans.map(({ name }) => name).filter((name) => name && name !== none)

/** The chip that is chosen at first. */
export function firstChoice(user: PlanHolder, names: readonly string[]): string {
  const label = planLabelFor(user)
  return label === 'مجاني' ? (names.find(isFreeName) ?? names[0] ?? 'Free') : label
}

/** What a chosen name gives. The one of a custom plan renews what this user has; an unknown one gives nothing. */
export function chosenPlan(name: string, plans: readonly Plan[], { customPlan }: PlanHolder): Plan {
  const plan = isCustomPlan(name)
    ? resolvePlanByName(name, plans, customPlan)
    : plans.find((offered) => offered.name.toLowerCase() === name.toLowerCase())
  if (!plan) throw new AppError('الخطة غير موجودة')
  return plan
}
