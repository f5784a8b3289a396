import { atom } from 'jotai/vanilla'
import { currentUserCell, currentUserIdCell } from '../people/AuthController.ts'
import { planStateCell } from '../plans/PlanController.ts'
import { isHiddenForExpiredPlan, planAllowsLand, planAllowsSale } from '../plans/planRules.ts'
import { freeModeCell } from '../settings/ConfigController.ts'
import { heldHousesCell } from './HeldHousesController.ts'
import type { House } from './House.ts'
import { savedHousesCell } from './SavedHousesController.ts'

// These cells see to it that lists of a thousand houses are only built again when one of these values has changed.
const plansCell = atom((get) => get(planStateCell).plans)
const ownPlanEndCell = atom((get) => get(currentUserCell)?.planExpiresAt?.getTime())

/**
 * Returns whether clients would see a listing if it were enabled. The function is a new one whenever a plan changes.
 */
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

/** Returns whether clients see a listing. */
export const isShownToClientsCell = atom((get) => {
  const isCovered = get(isCoveredCell)
  return (house: House): boolean => house.isEnabled && isCovered(house)
})

/**
 * Returns whether some list of the Houses tab may have a listing. One of them shows sold houses, which are disabled.
 */
export const isListedCell = atom((get) => {
  const isCovered = get(isCoveredCell)
  return (house: House): boolean => (house.isEnabled || house.isSold) && isCovered(house)
})

/** All houses that the phone holds and some list may have, in no order. */
export const visibleHousesCell = atom((get): readonly House[] =>
  [...get(heldHousesCell).values()].filter(get(isListedCell)),
)

/** The same for the houses that the user has saved. */
export const visibleSavedHousesCell = atom((get): readonly House[] => get(savedHousesCell).filter(get(isListedCell)))
