import { foldText, searchWords } from '../tools/foldText.ts'
import { amenityNames } from './amenityNames.ts'
import type { House } from './House.ts'
import { anyValue, type ListFilters, orderOf, statusLabels } from './ListFilters.ts'

/** Whether a house is free today; `undefined` while it is not known whether a guest is in it. */
export type DayStatus = 'booked' | 'available' | undefined
type StatusOf = (house: House) => DayStatus

/**
 * The houses that match the filters: promoted ones first, then in the order that the user has chosen. `listedHouses`
 * asks the backend for the same, so change a rule in both.
 */
export function filterHouses(houses: readonly House[], filters: ListFilters, statusOf: StatusOf): House[] {
  const words = searchWords(filters.searchQuery)
  const { rankOf, isAscending } = orderOf(filters)
  const compare = (a: House, b: House) => (isAscending ? rankOf(a) - rankOf(b) : rankOf(b) - rankOf(a))
  return houses
    .filter((house) => matchesFilters(house, filters, statusOf) && matchesSearch(house, words))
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

const searchedTexts = new WeakMap<House, string>()

/** The text in which a search looks for a listing. It has every name of each amenity. */
function searchedText(house: House): string {
  let text = searchedTexts.get(house)
  if (text === undefined) {
    const { title, wilaya, address, amenities } = house
    text = foldText([title, wilaya, address, ...amenities.flatMap(amenityNames)].join(' '))
    searchedTexts.set(house, text)
  }
  return text
}

/** True if each word of a search is in the searched text of the house. */
export const matchesSearch = (house: House, words: readonly string[]) =>
  words.every((word) => searchedText(house).includes(word))

const promotion = ({ isVIP, featured }: House) => (isVIP ? 1000 : 0) + (featured ? 500 : 0)
