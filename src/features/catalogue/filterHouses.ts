import { amenityNames } from '../../core/houses/amenityNames.ts'
import type { House } from '../../core/houses/House.ts'
import { anyValue } from '../../core/houses/HouseService.ts'
import { type ListFilters, priceCeiling, statusLabels } from './ListFilters.ts'

type HouseTest = (house: House) => boolean

/** The houses that the filters let through, promoted ones first, then as the user wants them sorted. */
export function filterHouses(houses: readonly House[], filters: ListFilters, isBookedToday: HouseTest): House[] {
  const query = filters.searchQuery.trim().toLowerCase()
  const compare = comparisons[filters.sortKey] ?? byViews
  return houses
    .filter((house) => matchesFilters(house, filters, isBookedToday) && matchesSearch(house, query))
    .sort((a, b) => promotion(b) - promotion(a) || compare(a, b))
}

function matchesFilters(house: House, filters: ListFilters, isBookedToday: HouseTest): boolean {
  const { listingMode, maxPrice, vipOnly, trustedOnly } = filters
  const isForRent = house.listingType === 'rent'
  return (
    isForRent === (listingMode === 'rent') &&
    house.price <= Math.min(maxPrice, priceCeiling(listingMode)) &&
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
  const { saleKind, bankLoanOnly, installmentsOnly } = filters
  return (
    (saleKind === 'all' || (saleKind === 'lands') === (house.listingType === 'land')) &&
    isWanted(filters.propertyTypeFilter, house.propertyTypeSell) &&
    isWanted(filters.landTypeFilter, house.landType) &&
    isWanted(filters.legalStatusFilter, house.legalStatus) &&
    isWanted(filters.transactionTypeFilter, house.transactionType) &&
    (house.areaSqm ?? 0) <= filters.maxArea &&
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

function matchesSearch({ title, wilaya, amenities }: House, query: string): boolean {
  const has = (text: string) => text.toLowerCase().includes(query)
  return !query || has(title) || has(wilaya) || amenities.some((amenity) => amenityNames(amenity).some(has))
}

const promotion = ({ isVIP, featured }: House) => (isVIP ? 1000 : 0) + (featured ? 500 : 0)

type Comparison = (a: House, b: House) => number
const byViews: Comparison = (a, b) => b.views - a.views
const comparisons: Readonly<Record<string, Comparison>> = {
  price_asc: (a, b) => a.price - b.price,
  price_desc: (a, b) => b.price - a.price,
  trust_desc: (a, b) => b.listingTrustScore - a.listingTrustScore,
  area_desc: (a, b) => (b.areaSqm ?? 0) - (a.areaSqm ?? 0),
  area_asc: (a, b) => (a.areaSqm ?? 0) - (b.areaSqm ?? 0),
}
