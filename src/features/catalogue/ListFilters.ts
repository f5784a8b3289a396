import { anyValue, type HouseFilters } from '../../core/houses/HouseService.ts'

export type ListingMode = 'rent' | 'buy'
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
  readonly maxPrice: number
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
  /** In square metres. */
  readonly maxArea: number
  readonly bankLoanOnly: boolean
  readonly installmentsOnly: boolean
}

export const statusLabels = {
  available: 'متاح',
  booked: 'محجوز',
  negotiable: 'قابل للتفاوض',
  sold: 'تم البيع',
}

export const widestArea = 10_000

/** Dearer listings are in no list; the highest price is also what the filter stands at when it restricts nothing. */
export const priceCeiling = (mode: ListingMode): number => (mode === 'buy' ? 50_000_000 : 10_000)

/** What only one of the two modes asks for. */
const modeFilters = (listingMode: ListingMode) => ({
  listingMode,
  maxPrice: priceCeiling(listingMode),
  propertyTypeFilter: anyValue,
  landTypeFilter: anyValue,
  legalStatusFilter: anyValue,
  transactionTypeFilter: anyValue,
  statusFilter: anyValue,
  maxArea: widestArea,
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
  areActive({ searchQuery: _typed, maxPrice, maxArea, ...others }: ListFilters): boolean {
    const none = new Map<string, unknown>(Object.entries(ListFilters.none(others.listingMode)))
    return (
      maxPrice < priceCeiling(others.listingMode) ||
      maxArea < widestArea ||
      Object.entries(others).some(([name, value]) => value !== none.get(name))
    )
  },

  /** The part that the backend applies. All else is chosen from what has been loaded. */
  forBackend(filters: ListFilters): HouseFilters {
    const { wilayaFilter, clientTypeFilter, vipOnly, trustedOnly, maxPrice, listingMode } = filters
    return {
      wilaya: wilayaFilter,
      clientType: clientTypeFilter,
      isVIP: vipOnly,
      isTrusted: trustedOnly,
      ...(maxPrice < priceCeiling(listingMode) && { maxPrice }),
    }
  },
}
