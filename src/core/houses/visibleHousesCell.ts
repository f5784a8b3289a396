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

/** Would clients see this listing if it were on? New whenever a plan changes. */
const isCoveredCell = atom((get) => {
  const rules = { plans: get(plansCell), freeMode: get(freeModeCell) }
  const viewerId = get(currentUserIdCell)
  const ownPlanEnd = get(ownPlanEndCell)
  const planExpiresAt = ownPlanEnd === undefined ? null : new Date(ownPlanEnd)

  return (house: House): boolean => {
    const { ownerPlanName, listingType } = house
    if (house.frozenAt || house.archivedAt || house.status === 'hidden') return false
    if (rules.freeMode) return true
    if (isHiddenForExpiredPlan(house, rules)) return false
    // When a plan ends, the owner's account knows it a little earlier than the listings do.
    if (house.ownerId === viewerId && isHiddenForExpiredPlan({ ownerPlanName, planExpiresAt }, rules)) return false
    if (listingType === 'sell') return planAllowsSale(rules, ownerPlanName)
    return listingType !== 'land' || planAllowsLand(rules, ownerPlanName)
  }
})

/** Is this listing on offer? */
export const isShownToClientsCell = atom((get) => {
  const isCovered = get(isCoveredCell)
  return (house: House): boolean => house.isEnabled && isCovered(house)
})

/** May some list of the Houses tab hold this listing? One of them shows what was sold, which is off. */
export const isListedCell = atom((get) => {
  const isCovered = get(isCoveredCell)
  return (house: House): boolean => (house.isEnabled || house.isSold) && isCovered(house)
})

/** All that the phone knows of and some list may hold, in no order. */
export const visibleHousesCell = atom((get): readonly House[] =>
  [...get(heldHousesCell).values()].filter(get(isListedCell)),
)

/** The same of the houses that the user has saved. */
export const visibleSavedHousesCell = atom((get): readonly House[] => get(savedHousesCell).filter(get(isListedCell)))
