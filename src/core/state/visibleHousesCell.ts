import { atom } from 'jotai/vanilla'
import { isHiddenForExpiredPlan, planAllowsLand, planAllowsSale } from '../planRules.ts'
import type { House } from '../records/House.ts'
import { currentModeCell, currentUserCell } from './AuthController.ts'
import { houseStateCell } from './HouseController.ts'
import { planStateCell } from './PlanController.ts'

/** May clients see this listing? New whenever a plan changes. */
export const isShownToClientsCell = atom((get) => {
  const rules = get(planStateCell)
  const viewer = get(currentUserCell)

  return (house: House): boolean => {
    const { ownerPlanName, listingType } = house
    if (!house.isEnabled || house.frozenAt || house.archivedAt || house.status === 'hidden') return false
    if (rules.freeMode) return true
    if (isHiddenForExpiredPlan(house, rules)) return false
    // An owner's listings learn of his plan's end a little later than his account.
    const isOwn = !!viewer && house.ownerId === viewer.id
    if (isOwn && isHiddenForExpiredPlan({ ownerPlanName, planExpiresAt: viewer.planExpiresAt }, rules)) return false
    if (listingType === 'sell') return planAllowsSale(rules, ownerPlanName)
    return listingType !== 'land' || planAllowsLand(rules, ownerPlanName)
  }
})

/** What the user may see of the feed: a client what is on offer, an owner all that is his. */
export const visibleHousesCell = atom((get): readonly House[] => {
  const { houses, renterHouses } = get(houseStateCell)
  if (get(currentModeCell) === 'client') return houses.filter(get(isShownToClientsCell))
  const userId = get(currentUserCell)?.id
  return renterHouses.length ? renterHouses : houses.filter((house) => house.ownerId === userId)
})
