import type { House } from './House.ts'
import { anyValue, type ListFilters, orderOf, statusLabels } from './ListFilters.ts'
import { matchesSearch, searchTerms } from './searchTerms.ts'

/** Whether a house is free today; `undefined` while it is not known whether a guest is in it. */
export type DayStatus = 'booked' | 'available' | undefined
type StatusOf = (house: House) => DayStatus

/**
 * The houses that match the filters: promoted ones first, then in the order that the user has chosen. `listedHouses`
 * asks the backend for the same, so change a rule in both.
 */
export function filterHouses(houses: readonly House[], filters: ListFilters, statusOf: StatusOf): House[] {
  const terms = searchTerms(filters.searchQuery)
  const { rankOf, isAscending } = orderOf(filters)
  const compare = (a: House, b: House) => (isAscending ? rankOf(a) - rankOf(b) : rankOf(b) - rankOf(a))
  return houses
    .filter((house) => matchesFilters(house, filters, statusOf) && matchesSearch(house, terms))
    .sort((a, b) => promotion(b) - promotion(a) || compare(a, b) || (a.id < b.id ? -1 : 1))
}

function matchesFilters(house: House, filters: ListFilters, statusOf: StatusOf): boolean {
  const { listingMode, vipOnly, trustedOnly } = filters
  const isForRent = house.listingType === 'rent'
  return (
    isForRent === (listingMode === 'rent') &&
    isOnOffer(house, filters) &&
    isAtMost(house.price, filters.maxPrice) &&
    isWanted(filters.countryFilter, house.country) &&
    isWanted(filters.wilayaFilter, house.wilaya) &&
    (!vipOnly || house.isVIP) &&
    (!trustedOnly || house.isTrusted) &&
    (isForRent ? matchesRentFilters(house, filters) : matchesSaleFilters(house, filters)) &&
    hasStatus(house, filters.statusFilter, statusOf)
  )
}

/** Sold listings are disabled, so only the list of sold houses contains disabled ones. */
export const isOnOffer = ({ isEnabled }: House, { statusFilter }: ListFilters): boolean =>
  isEnabled || statusFilter === statusLabels.sold

const matchesRentFilters = (house: House, { minRooms, clientTypeFilter }: ListFilters) =>
  house.rooms >= minRooms && isWanted(clientTypeFilter, house.guestType)

function matchesSaleFilters(house: House, filters: ListFilters): boolean {
  const { saleKind, bankLoanOnly, installmentsOnly } = filters
  return (
    (saleKind === 'all' || (saleKind === 'lands') === (house.listingType === 'land')) &&
    isWanted(filters.propertyTypeFilter, house.propertyTypeSell) &&
    isWanted(filters.landTypeFilter, house.landType) &&
    isWanted(filters.legalStatusFilter, house.legalStatus) &&
    isWanted(filters.transactionTypeFilter, house.transactionType) &&
    isAtMost(house.areaSqm ?? 0, filters.maxArea) &&
    (!bankLoanOnly || house.bankLoanEligible) &&
    (!installmentsOnly || house.installmentAvailable)
  )
}

const isWanted = (wanted: string, value: string | null) => wanted === anyValue || wanted === value
const isAtMost = (value: number, highest: number | null) => highest === null || value <= highest

function hasStatus(house: House, wanted: string, statusOf: StatusOf): boolean {
  switch (wanted) {
    case statusLabels.available:
      return !house.isSold && statusOf(house) === 'available'
    case statusLabels.booked:
      return statusOf(house) === 'booked'
    case statusLabels.negotiable:
      return house.priceNegotiable
    case statusLabels.sold:
      return house.isSold
    default:
      return true
  }
}

const promotion = ({ isVIP, featured }: House) => (isVIP ? 1000 : 0) + (featured ? 500 : 0)
