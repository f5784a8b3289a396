import type { Store } from '../backend/session.ts'
import { changeOwnListing, whileChanging } from '../houses/changeOwnListing.ts'
import type { House } from '../houses/House.ts'
import { knownOwnListingsCell } from '../houses/OwnListingsController.ts'
import { planStateCell } from '../plans/PlanController.ts'
import { canListLandListings, canSellListings, type OwnerPlan, plansWithRoom } from '../plans/quotas.ts'
import { freePlanIn } from '../plans/resolvePlanByName.ts'
import { log } from '../tools/log.ts'
import { refreshPlaces } from './refreshPlaces.ts'
import { takenPlacesCell } from './takenPlacesCell.ts'

const find = (store: Store, id: string) => store.get(knownOwnListingsCell).value?.find((house) => house.id === id)

/**
 * Enables or disables a listing, and returns whether it now is as wanted. False means that the plans have no place for
 * it, or that it is sold. Raises on a failure. Returns `undefined` if the listing is already being changed.
 */
export const toggleListingEnabled = (store: Store, id: string, isWanted: boolean): Promise<boolean | undefined> =>
  whileChanging(store, id, () => (isWanted ? enable(store, id) : disable(store, id)))

async function disable(store: Store, id: string): Promise<boolean> {
  const house = find(store, id)
  if (!house || house.isSold) return false
  if (house.isEnabled) await changeOwnListing(store, id, { is_enabled: false, disabled_reason: 'manual' })
  return true
}

async function enable(store: Store, id: string): Promise<boolean> {
  // By an old list a full plan may seem to have room. The backend would then disable a newer house in favour of this
  // one.
  if (!(await refreshPlaces(store))) throw new Error('The places of the plan could not be read')
  const house = find(store, id)
  if (!house || house.isSold) return false
  if (house.isEnabled) return true

  const owner = store.get(planStateCell)
  const places = store.get(takenPlacesCell)(id)
  const room = plansWithRoom(owner, places, house.listingType)
  if (!mayOffer(owner, house) || !(room.free || room.paid)) {
    log(
      `[HouseController.toggleListingEnabled] Cannot enable — ${places.paid} paid and ${places.free} free places taken`,
    )
    return false
  }
  const plan = (room.paid && owner.currentPlan) || freePlanIn(owner.plans)
  log(
    `[HouseController.toggleListingEnabled] Enabling house ${id} under plan "${plan.name}" (was "${house.ownerPlanName ?? 'Free'}")`,
  )
  // Without a paid plan there is nothing to choose, and a phone with a wrong date may wrongly believe that the plan has
  // ended. In both cases the backend finds the place.
  const isPaying = !!owner.currentPlan && !owner.currentPlan.isFree
  await changeOwnListing(store, id, {
    is_enabled: true,
    disabled_reason: null,
    ...(isPaying && { owner_plan_name: plan.name }),
    ...((isPaying || owner.freeMode) && { show_on_map: owner.freeMode || plan.appearsOnMap }),
  })
  // Another phone may have taken the last place meanwhile, so only the listings that were read since can tell.
  if (store.get(knownOwnListingsCell).reading !== 'done') throw new Error('The listings could not be read again')
  return find(store, id)?.isEnabled ?? false
}

function mayOffer(owner: OwnerPlan, { listingType }: House): boolean {
  if (listingType === 'sell') return canSellListings(owner)
  return listingType !== 'land' || canListLandListings(owner)
}
