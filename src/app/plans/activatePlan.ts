import { failureText } from '../../core/backend/failureText.ts'
import type { Store } from '../../core/backend/session.ts'
import { reloadHouses } from '../../core/houses/reloadHouses.ts'
import type { AppUser } from '../../core/people/AppUser.ts'
import { planControllerCell, planStateCell } from '../../core/plans/PlanController.ts'
import { planDays } from '../../core/plans/planDays.ts'
import { chosenPlan } from '../../core/plans/planNames.ts'
import { counted } from '../../core/tools/counted.ts'
import { readWholeNumber } from '../../core/tools/readNumbers.ts'
import { showErrorSnackBar, showSuccessSnackBar } from '../messages/snackBars.ts'
import { type CustomPlanForm, customPlan } from './customPlan.ts'

/** Gives a user a plan of the catalogue. Returns whether the user has got it. */
export function activateCatalogPlan(store: Store, user: AppUser, name: string, typedDays: string): Promise<boolean> {
  return activate(store, async () => {
    const plan = chosenPlan(name, store.get(planStateCell).plans, user)
    const days = planDays(plan, readWholeNumber(typedDays))
    await store.get(planControllerCell).adminActivatePlanForUser(user, plan, days)
    if (plan.isFree) showSuccessSnackBar(`${user.name} ← مجاني — لا انتهاء`)
    else showSuccessSnackBar(`${user.name} ← ${name} (${counted(days, 'يوم')}) تم التفعيل!`, 'var(--secondary)')
  })
}

/** Gives a user a plan with limits of its own. Returns whether the user has got it. */
export function activateCustomPlan(store: Store, user: AppUser, typed: CustomPlanForm): Promise<boolean> {
  return activate(store, async () => {
    const plan = customPlan(typed, user.name)
    await store.get(planControllerCell).adminActivatePlanForUser(user, plan, plan.days)
    showSuccessSnackBar(`تم تفعيل الخطة المخصصة لـ ${user.name}!`, 'var(--gold)')
  })
}

async function activate(store: Store, step: () => Promise<void>): Promise<boolean> {
  try {
    await step()
    reloadHouses(store)
    return true
  } catch (error) {
    showErrorSnackBar(`فشل تفعيل الخطة: ${failureText(error)}`)
    return false
  }
}
