import { foldText, searchWords } from '../tools/foldText.ts'
import { amenityNames } from './amenityNames.ts'
import type { House } from './House.ts'
import { anyValue, type ListFilters, orderOf, priceCeiling, statusLabels, widestArea } from './ListFilters.ts'

type HouseTest = (house: House) => boolean

/**
 * The houses that the filters let through, promoted ones first, then as the user wants them sorted. `listedHouses` asks
 * the backend for the same: whoever changes a rule changes it there too.
 */
export function filterHouses(houses: readonly House[], filters: ListFilters, isBookedToday: HouseTest): House[] {
  const words = searchWords(filters.searchQuery)
  const { rankOf, isAscending } = orderOf(filters)
  const compare = (a: House, b: House) => (isAscending ? rankOf(a) - rankOf(b) : rankOf(b) - rankOf(a))
  return houses
    .filter((house) => matchesFilters(house, filters, isBookedToday) && matchesSearch(house, words))
    .sort((a, b) => promotion(b) - promotion(a) || compare(a, b) || (a.id < b.id ? -1 : 1))
}

function matchesFilters(house: House, filters: ListFilters, isBookedToday: HouseTest): boolean {
  const { listingMode, maxPrice, vipOnly, trustedOnly } = filters
  const isForRent = house.listingType === 'rent'
  return (
    isForRent === (listingMode === 'rent') &&
    (maxPrice >= priceCeiling(listingMode) || house.price <= maxPrice) &&
    isWanted(filters.countryFilter, house.country) &&
    isWanted(filters.wilayaFilter, house.wilaya) &&
    isWanted(filters.clientTypeFilter, house.guestType) &&
    (!vipOnly || house.isVIP) &&
    (!trustedOnly || house.isTrusted) &&
    (isForRent ? house.rooms >= filters.minRooms : matchesSaleFilters(house, filters)) &&
    hasStatus(house, filters.statusFilter, isBookedToday)
  )
}

function matchesSaleFilters(house: House, filters: ListFilters): boolean {
  const { saleKind, maxArea, bankLoanOnly, installmentsOnly } = filters
  return (
    (saleKind === 'all' || (saleKind === 'lands') === (house.listingType === 'land')) &&
    isWanted(filters.propertyTypeFilter, house.propertyTypeSell) &&
    isWanted(filters.landTypeFilter, house.landType) &&
    isWanted(filters.legalStatusFilter, house.legalStatus) &&
    isWanted(filters.transactionTypeFilter, house.transactionType) &&
    (maxArea >= widestArea || (house.areaSqm ?? 0) <= maxArea) &&
    (!bankLoanOnly || house.bankLoanEligible) &&
    (!installmentsOnly || house.installmentAvailable)
  )
}

const isWanted = (wanted: string, value: string | null) => wanted === anyValue || wanted === value

function hasStatus(house: House, wanted: string, isBookedToday: HouseTest): boolean {
  switch (wanted) {
    case statusLabels.available:
      return !house.isSold && !isBookedToday(house)
    case statusLabels.booked:
      return isBookedToday(house)
    case statusLabels.negotiable:
      return house.priceNegotiable
    case statusLabels.sold:
      return house.isSold
    default:
      return true
  }
}

const searchedTexts = new WeakMap<House, string>()

/** All that a listing is found by: its amenities by every name that they have. */
function searchedText(house: House): string {
  let text = searchedTexts.get(house)
  if (text === undefined) {
    const { title, wilaya, address, amenities } = house
    text = foldText([title, wilaya, address, ...amenities.flatMap(amenityNames)].join(' '))
    searchedTexts.set(house, text)
  }
  return text
}

/** Does each word of a search stand somewhere in what the house is found by? */
export const matchesSearch = (house: House, words: readonly string[]) =>
  words.every((word) => searchedText(house).includes(word))

const promotion = ({ isVIP, featured }: House) => (isVIP ? 1000 : 0) + (featured ? 500 : 0)
