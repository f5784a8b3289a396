import { counted } from '../tools/counted.ts'
import { defaultPlans } from './defaultPlans.ts'
import type { Plan } from './Plan.ts'
import type { PlanState } from './PlanState.ts'
import { freePlanIn } from './resolvePlanByName.ts'

/** The owner's own plan, the catalogue, and whether everything is free. */
export type OwnerPlan = Pick<PlanState, 'plans' | 'currentPlan' | 'freeMode'>

/** Used as a limit where there is none. */
const unlimited = 100

const planOf = ({ currentPlan }: OwnerPlan) => currentPlan ?? defaultPlans[0]
const isCustom = (owner: OwnerPlan) => planOf(owner).name === 'Custom'

/** How many listings may be enabled at the same time under the plan that the owner pays for. */
export function paidHouseLimit(owner: OwnerPlan): number {
  if (owner.freeMode || isCustom(owner)) return unlimited
  const plan = planOf(owner)
  return plan.isFree ? 0 : plan.houses
}

/** How many rentals may be enabled at the same time under the free plan, which a paying owner has as well. */
export const freeHouseLimit = (owner: OwnerPlan): number =>
  owner.freeMode ? unlimited : freePlanIn(owner.plans).houses

/** How many listings for sale a plan allows, if these are fewer than its houses. */
export const saleLimitOf = ({ houses, maxSellHouses }: Plan): number | undefined =>
  maxSellHouses > 0 && maxSellHouses < houses ? maxSellHouses : undefined

/** "، منها 2 للبيع": stands behind the number of a plan's houses where a sale is concerned. */
export function saleLimitText(plan: Plan, listingType: string): string {
  const limit = saleLimitOf(plan)
  return limit === undefined || listingType === 'rent' ? '' : `، منها ${limit} للبيع`
}

/** True if there is room for one more listing beside these. */
export const canAddPaidListing = (owner: OwnerPlan, count: number): boolean =>
  owner.freeMode || count < paidHouseLimit(owner)
export const canAddFreeListing = (owner: OwnerPlan, count: number): boolean =>
  owner.freeMode || count < freeHouseLimit(owner)

/**
 * Whether the free and the paid plan have room for one more listing. Only rentals may be under the free plan. When the
 * paid plan is full and the owner adds a sale, the backend moves a rental to the free plan, if that has room.
 */
export function plansWithRoom(
  owner: OwnerPlan,
  places: { free: number; paid: number; paidRentals: number },
  listingType: string,
) {
  const { freeMode, currentPlan } = owner
  const isPaying = currentPlan !== null && !currentPlan.isFree
  const isRental = listingType === 'rent'
  const hasFreeRoom = canAddFreeListing(owner, places.free)
  const givesWay = !isRental && hasFreeRoom && places.paidRentals > 0
  const saleLimit = freeMode || isRental ? undefined : saleLimitOf(planOf(owner))
  const isWithinSales = saleLimit === undefined || places.paid - places.paidRentals < saleLimit
  return {
    free: (freeMode || isRental) && hasFreeRoom,
    paid: isPaying && isWithinSales && (givesWay || canAddPaidListing(owner, places.paid)),
  }
}

/** A plan without a limit is stored with this number of houses, which no owner reaches. */
const withoutLimit = 999_999

/** The limit of a plan as text, the same on every page. */
export const limitText = (limit: number): string => (limit >= withoutLimit ? '∞' : String(limit))

/** "بيتان", "5 بيوت", "∞ بيت" */
export const houseLimitText = (limit: number): string => (limit >= withoutLimit ? '∞ بيت' : counted(limit, 'بيت'))

/** "3/5" */
export function paidQuotaText(owner: OwnerPlan, count: number): string {
  if (owner.freeMode || isCustom(owner)) return `${count}/∞`
  return `${count}/${limitText(planOf(owner).isFree ? freeHouseLimit(owner) : paidHouseLimit(owner))}`
}

export const freeQuotaText = (owner: OwnerPlan, count: number): string =>
  `${count}/${owner.freeMode ? '∞' : limitText(freeHouseLimit(owner))}`

const mayList = (what: 'canSell' | 'canListLand') => (owner: OwnerPlan) => {
  const plan = planOf(owner)
  return owner.freeMode || (!plan.isFree && plan[what])
}

/** May the owner offer properties for sale? */
export const canSellListings = mayList('canSell')
/** May the owner offer plots? */
export const canListLandListings = mayList('canListLand')
