import { searchWords } from '../tools/foldText.ts'
import type { House } from './House.ts'

/** The value of a text filter that restricts nothing. */
export const anyValue = 'الكل'

export const listingModes = ['rent', 'buy'] as const
export type ListingMode = (typeof listingModes)[number]
export type SaleKind = 'all' | 'houses' | 'lands'

/** The filters that a client has chosen. `anyValue` restricts nothing. */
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
   * Conditions that only the search on the map has, in the backend's syntax, such as "baths.gte.4". All have to hold.
   * One may contain several alternatives, separated by commas.
   */
  readonly more?: readonly string[]
}

export const statusLabels = {
  available: 'متاح',
  booked: 'محجوز',
  negotiable: 'قابل للتفاوض',
  sold: 'تم البيع',
}

/** Shown in the field for the largest area until the user types a value. It hides nothing. */
export const widestArea = 10_000

/** The same for the field of the highest price. */
export const priceCeiling = (mode: ListingMode): number => (mode === 'buy' ? 50_000_000 : 10_000)

/** The filters that belong to one mode, at their starting values. */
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

/** Orders that the list of rentals lacks. */
const saleOrders = ['trust_desc', 'area_desc', 'area_asc']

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
    const isLacking = listingMode === 'rent' && saleOrders.includes(filters.sortKey)
    return { ...filters, ...modeFilters(listingMode), sortKey: isLacking ? 'recent' : filters.sortKey }
  },

  /** True if the filters hide houses of this mode, or change their order. A typed search doesn't count. */
  areActive({ searchQuery: _typed, ...others }: ListFilters): boolean {
    const none = new Map<string, unknown>(Object.entries(ListFilters.none(others.listingMode)))
    return Object.entries(others).some(([name, value]) => value !== none.get(name))
  },

  /** True if the list has all houses of its mode in the usual order. */
  isWhole: (filters: ListFilters): boolean =>
    ListFilters.listKey(filters) === ListFilters.listKey(ListFilters.none(filters.listingMode)),

  /** True if the answer changes with the day, since it depends on which houses are taken. */
  dependOnToday: ({ statusFilter }: ListFilters): boolean =>
    statusFilter === statusLabels.available || statusFilter === statusLabels.booked,

  /**
   * A key that is the same for all filters that ask the backend for the same list. "Saved only" doesn't count, since
   * saved houses are read by their ids.
   */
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
/** The search strength that owners pay for comes before the views. The column is the same number. */
const usual: Order = {
  column: 'search_rank',
  rankOf: (house) => house.boostScore * 2 ** 32 + house.views,
  isAscending: false,
}
const byPrice = { column: 'price', rankOf: (house: House) => house.price }
const byArea = { column: 'area_sqm', rankOf: (house: House) => house.areaSqm ?? 0 }
const orders: Readonly<Record<string, Order>> = {
  views: { column: 'views', rankOf: (house) => house.views, isAscending: false },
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

/** How a list is sorted after the promoted listings. */
export const orderOf = ({ sortKey }: ListFilters): Order => orders[sortKey] ?? usual
