import { searchWords } from '../tools/foldText.ts'
import type { House } from './House.ts'

/** What a text filter holds when it restricts nothing. */
export const anyValue = 'الكل'

export const listingModes = ['rent', 'buy'] as const
export type ListingMode = (typeof listingModes)[number]
export type SaleKind = 'all' | 'houses' | 'lands'

/** What a client has narrowed the list to. `anyValue` restricts nothing. */
export interface ListFilters {
  readonly listingMode: ListingMode
  readonly saleKind: SaleKind
  readonly searchQuery: string
  readonly countryFilter: string
  readonly wilayaFilter: string
  /** One of the texts in `statusLabels`. */
  readonly statusFilter: string
  readonly sortKey: string
  /** `null` until the user types one. */
  readonly maxPrice: number | null
  readonly clientTypeFilter: string
  readonly vipOnly: boolean
  readonly trustedOnly: boolean
  readonly savedOnly: boolean
  /** 0 for any number. */
  readonly minRooms: number
  readonly propertyTypeFilter: string
  readonly landTypeFilter: string
  readonly legalStatusFilter: string
  readonly transactionTypeFilter: string
  /** In square metres; `null` until the user types one. */
  readonly maxArea: number | null
  readonly bankLoanOnly: boolean
  readonly installmentsOnly: boolean
  /**
   * What only the search on the map asks for, in the backend's words, such as "baths.gte.4". All have to hold; one of
   * them may name several possibilities, parted by commas.
   */
  readonly more?: readonly string[]
}

export const statusLabels = {
  available: 'متاح',
  booked: 'محجوز',
  negotiable: 'قابل للتفاوض',
  sold: 'تم البيع',
}

/** What the field of the largest area shows until the user types one. It hides nothing. */
export const widestArea = 10_000

/** The same for the highest price. */
export const priceCeiling = (mode: ListingMode): number => (mode === 'buy' ? 50_000_000 : 10_000)

/** What only one of the two modes asks for. */
const modeFilters = (listingMode: ListingMode) => ({
  listingMode,
  maxPrice: null,
  propertyTypeFilter: anyValue,
  landTypeFilter: anyValue,
  legalStatusFilter: anyValue,
  transactionTypeFilter: anyValue,
  statusFilter: anyValue,
  maxArea: null,
  bankLoanOnly: false,
  installmentsOnly: false,
  saleKind: 'all' as const,
})

export const ListFilters = {
  none(listingMode: ListingMode): ListFilters {
    return {
      ...modeFilters(listingMode),
      searchQuery: '',
      countryFilter: anyValue,
      wilayaFilter: anyValue,
      sortKey: 'recent',
      clientTypeFilter: anyValue,
      vipOnly: false,
      trustedOnly: false,
      savedOnly: false,
      minRooms: 0,
    }
  },

  withMode(filters: ListFilters, listingMode: ListingMode): ListFilters {
    return { ...filters, ...modeFilters(listingMode) }
  },

  /** Does the list show less than its mode has to offer, or in another order? A typed search does not count. */
  areActive({ searchQuery: _typed, ...others }: ListFilters): boolean {
    const none = new Map<string, unknown>(Object.entries(ListFilters.none(others.listingMode)))
    return Object.entries(others).some(([name, value]) => value !== none.get(name))
  },

  /** Does the list hold all that its mode has to offer, in the usual order? */
  isWhole: (filters: ListFilters): boolean =>
    ListFilters.listKey(filters) === ListFilters.listKey(ListFilters.none(filters.listingMode)),

  /** Does the answer change with the day, since it depends on who is in a house? */
  dependOnToday: ({ statusFilter }: ListFilters): boolean =>
    statusFilter === statusLabels.available || statusFilter === statusLabels.booked,

  /** The same text for filters that ask the backend for the same list. Saved houses are read by their ids. */
  listKey({ searchQuery, savedOnly: _saved, more = [], ...others }: ListFilters): string {
    const asked = { ...others, more, words: searchWords(searchQuery) }
    return JSON.stringify(Object.entries(asked).sort(([one], [other]) => (one < other ? -1 : 1)))
  },
}

interface Order {
  readonly column: string
  readonly rankOf: (house: House) => number
  readonly isAscending: boolean
}
const byViews: Order = { column: 'views', rankOf: (house) => house.views, isAscending: false }
const byPrice = { column: 'price', rankOf: (house: House) => house.price }
const byArea = { column: 'area_sqm', rankOf: (house: House) => house.areaSqm ?? 0 }
const orders: Readonly<Record<string, Order>> = {
  price_asc: { ...byPrice, isAscending: true },
  price_desc: { ...byPrice, isAscending: false },
  trust_desc: {
    column: 'listing_trust_score',
    rankOf: (house) => house.listingTrustScore,
    isAscending: false,
  },
  area_desc: { ...byArea, isAscending: false },
  area_asc: { ...byArea, isAscending: true },
}

/** What a list is sorted by, behind the promoted listings; where nothing else is chosen, the most seen come first. */
export const orderOf = ({ sortKey }: ListFilters): Order => orders[sortKey] ?? byViews
