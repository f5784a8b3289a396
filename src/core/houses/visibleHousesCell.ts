import { atom } from 'jotai/vanilla'
import { currentUserCell, currentUserIdCell } from '../people/AuthController.ts'
import { planStateCell } from '../plans/PlanController.ts'
import { isHiddenForExpiredPlan, planAllowsLand, planAllowsSale } from '../plans/planRules.ts'
import { freeModeCell } from '../settings/ConfigController.ts'
import { heldHousesCell } from './HeldHousesController.ts'
import type { House } from './House.ts'
import { savedHousesCell } from './SavedHousesController.ts'

// Lists of a thousand houses are built anew only when one of these has really changed.
const plansCell = atom((get) => get(planStateCell).plans)
const ownPlanEndCell = atom((get) => get(currentUserCell)?.planExpiresAt?.getTime())

/** May clients see this listing? New whenever a plan changes. */
export const isShownToClientsCell = atom((get) => {
  const rules = { plans: get(plansCell), freeMode: get(freeModeCell) }
  const viewerId = get(currentUserIdCell)
  const ownPlanEnd = get(ownPlanEndCell)
  const planExpiresAt = ownPlanEnd === undefined ? null : new Date(ownPlanEnd)

  return (house: House): boolean => {
    const { ownerPlanName, listingType } = house
    if (!house.isEnabled || house.frozenAt || house.archivedAt || house.status === 'hidden') return false
    if (rules.freeMode) return true
    if (isHiddenForExpiredPlan(house, rules)) return false
    // An owner's listings learn of his plan's end a little later than his account.
    if (house.ownerId === viewerId && isHiddenForExpiredPlan({ ownerPlanName, planExpiresAt }, rules)) return false
    if (listingType === 'sell') return planAllowsSale(rules, ownerPlanName)
    return listingType !== 'land' || planAllowsLand(rules, ownerPlanName)
  }
})

/** Everything on offer that the phone knows of, in no order. */
export const visibleHousesCell = atom((get): readonly House[] =>
  [...get(heldHousesCell).values()].filter(get(isShownToClientsCell)),
)

/** The saved houses that are still on offer. */
export const visibleSavedHousesCell = atom((get): readonly House[] =>
  get(savedHousesCell).filter(get(isShownToClientsCell)),
)
