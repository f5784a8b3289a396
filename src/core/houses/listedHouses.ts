import type { BackendClient } from '../backend/BackendClient.ts'
import type { House } from './House.ts'
import { anyValue, type ListFilters, orderOf, statusLabels } from './ListFilters.ts'
import { searchTerms } from './searchTerms.ts'

/**
 * Asks the backend for the houses that match the filters, in their order, starting after the house `after`.
 * `filterHouses` does the same on the phone.
 */
export function listedHouses(
  client: BackendClient,
  columns: readonly string[],
  filters: ListFilters,
  after?: House,
): ListedHousesQuery {
  let query = select(client, columns.join(', '))
  for (const [column, wanted] of Object.entries(wantedTexts(filters))) {
    if (wanted !== anyValue) query = query.eq(column, wanted)
  }
  // Use `eq` here: with `is` the database would not find its indexes of the houses on offer.
  query = query.eq(filters.statusFilter === statusLabels.sold ? 'is_sold' : 'is_enabled', true)
  for (const [column, isWanted] of Object.entries(wantedFlags(filters))) {
    if (isWanted !== undefined) query = query.is(column, isWanted)
  }
  query = narrowByKind(query, filters)
  if (filters.maxPrice !== null) query = query.lte('price', filters.maxPrice)
  for (const condition of filters.more ?? []) query = query.or(condition)
  for (const texts of searchTerms(filters.searchQuery)) {
    query = query.or(texts.map((text) => `search.like."*${text}*"`).join())
  }

  const { column, isAscending } = orderOf(filters)
  if (after) query = query.or(behind(after, filters))
  return query
    .order('is_vip', { ascending: false })
    .order('featured', { ascending: false })
    .order(column, { ascending: isAscending })
    .order('id')
}

const select = (client: BackendClient, columns: string) => client.from('listed_houses').select(columns)
type ListedHousesQuery = ReturnType<typeof select>

const wantedTexts = (filters: ListFilters) => ({
  country: filters.countryFilter,
  wilaya: filters.wilayaFilter,
  ...(filters.listingMode === 'rent'
    ? { guest_type: filters.clientTypeFilter }
    : {
        property_type_sell: filters.propertyTypeFilter,
        land_type: filters.landTypeFilter,
        legal_status: filters.legalStatusFilter,
        transaction_type: filters.transactionTypeFilter,
      }),
})

const ifSet = (isOn: boolean) => isOn || undefined

function wantedFlags({ statusFilter, listingMode, ...filters }: ListFilters): Record<string, boolean | undefined> {
  const isSale = listingMode === 'buy'
  return {
    is_vip: ifSet(filters.vipOnly),
    is_trusted: ifSet(filters.trustedOnly),
    bank_loan_eligible: ifSet(isSale && filters.bankLoanOnly),
    installment_available: ifSet(isSale && filters.installmentsOnly),
    price_negotiable: ifSet(statusFilter === statusLabels.negotiable),
    is_taken_today: statusFilter === statusLabels.available ? false : ifSet(statusFilter === statusLabels.booked),
  }
}

function narrowByKind(query: ListedHousesQuery, filters: ListFilters): ListedHousesQuery {
  const { listingMode, saleKind, minRooms, maxArea } = filters
  if (listingMode === 'rent') {
    const rentals = query.eq('listing_type', 'rent')
    return minRooms > 0 ? rentals.gte('rooms', minRooms) : rentals
  }
  const sales = saleKind === 'lands' ? query.eq('listing_type', 'land') : query.neq('listing_type', 'rent')
  const wanted = saleKind === 'houses' ? sales.neq('listing_type', 'land') : sales
  return maxArea === null ? wanted : wanted.lte('area_sqm', maxArea)
}

/**
 * The condition for all houses that come after this one in the order. Houses that are added or removed above it
 * therefore don't shift the pages. The bound that holds for both parts of a rank lets the database begin there.
 */
function behind(house: House, filters: ListFilters): string {
  const { isVIP, featured, id } = house
  const { column, rankOf, isAscending } = orderOf(filters)
  const value = rankOf(house)
  const further = isAscending ? 'gt' : 'lt'
  const sameRank = `is_vip.is.${isVIP},featured.is.${featured}`
  const inRank = `${column}.${further}e.${value},or(${column}.${further}.${value},id.gt.${id})`
  return [
    `and(${sameRank},${inRank})`,
    featured && `and(is_vip.is.${isVIP},featured.is.false)`,
    isVIP && 'is_vip.is.false',
  ]
    .filter(Boolean)
    .join()
}
