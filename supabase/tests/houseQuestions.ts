import { ListFilters } from '../../src/core/houses/ListFilters.ts'

interface Question {
  readonly name: string
  readonly filters: ListFilters
  /** The same question to the table itself. */
  readonly sql: string
}

type Part = readonly [filters: Partial<ListFilters>, where: string, order?: string]

/** Sold listings are disabled, so they are found by another column. */
const isOn = ({ statusFilter }: Partial<ListFilters>) => (statusFilter === 'تم البيع' ? 'is_sold' : 'is_enabled')
const onOffer = `frozen_at is null and archived_at is null and status <> 'hidden'
  and not (plan_expires_at < now() and lower(owner_plan_name) <> 'free')`
const today = `(now() at time zone 'Africa/Algiers')::date`
const isTaken = `id in (
  select house_id from (
    select house_id, check_in, check_out from bookings where status in ('active', 'checkedIn', 'completed')
    union all select house_id, check_in, check_out from past_bookings where status = 'completed'
    union all select house_id, check_in, check_out from calendar_blocks
  ) as taken where ${today} between check_in and check_out)`
/** The searched texts of each listing. Letters that people mix up are replaced by one of them. */
const texts = `translate(lower(concat_ws(' ', title, wilaya, address, '|' || array_to_string(amenities, '|') || '|')),
  'أإآةىَُِّْٰـ', 'اااهي')`
const has = (...words: string[]) => words.map((word) => `${texts} like '%${word}%'`).join(' or ')

const ofBoth: Record<string, Part> = {
  all: [{}, 'true'],
  'the most viewed first': [{ sortKey: 'views' }, 'true', 'views desc'],
  'the cheapest first': [{ sortKey: 'price_asc' }, 'true', 'price'],
  'the dearest first': [{ sortKey: 'price_desc' }, 'true', 'price desc'],
  'a country': [{ countryFilter: 'تونس' }, `country = 'تونس'`],
  'a wilaya': [{ wilayaFilter: 'وهران' }, `wilaya = 'وهران'`],
  VIP: [{ vipOnly: true }, 'is_vip'],
  trusted: [{ trustedOnly: true }, 'is_trusted'],
  negotiable: [{ statusFilter: 'قابل للتفاوض' }, 'price_negotiable'],
  available: [{ statusFilter: 'متاح' }, `not is_sold and not ${isTaken}`],
  'a common word': [{ searchQuery: 'شقه' }, has('شقه')],
  'a rare word': [{ searchQuery: 'قصر الاميره' }, `(${has('قصر')}) and (${has('اميره')})`],
  'two words': [{ searchQuery: ' فِيلا، وهرـــان' }, `(${has('فيلا')}) and (${has('وهران')})`],
  'a town in French': [{ searchQuery: 'bejaia' }, `wilaya = 'بجاية' or title like '%Béjaïa%'`],
  'a kind of house and a town in French': [
    { searchQuery: 'Villa à Tipasa' },
    `title like 'فيلا %' and wilaya = 'تيبازة'`,
  ],
  'an amenity by its other name': [{ searchQuery: 'wifi' }, has('wifi', '|واي فاي|')],
  'a word that nobody uses': [{ searchQuery: 'zzz' }, 'false'],
  'a letter that nobody uses': [{ searchQuery: 'ظ' }, has('ظ')],
}

const ofRentals: Record<string, Part> = {
  'an audience': [{ clientTypeFilter: 'teens' }, `guest_type = 'teens'`],
  'a high price for a night': [{ maxPrice: 15_000 }, 'price <= 15000'],
  'taken today': [{ statusFilter: 'محجوز' }, isTaken],
  'a price for a night': [{ maxPrice: 4000 }, 'price <= 4000'],
  rooms: [{ minRooms: 5 }, 'rooms >= 5'],
}

const ofSales: Record<string, Part> = {
  'what only rentals have': [{ clientTypeFilter: 'families', minRooms: 5 }, 'true'],
  'a large area': [{ maxArea: 12_000 }, 'coalesce(area_sqm, 0) <= 12000'],
  houses: [{ saleKind: 'houses' }, `listing_type = 'sell'`],
  plots: [{ saleKind: 'lands' }, `listing_type = 'land'`],
  'the most trusted first': [{ sortKey: 'trust_desc' }, 'true', 'listing_trust_score desc'],
  'the largest first': [{ sortKey: 'area_desc' }, 'true', 'coalesce(area_sqm, 0) desc'],
  'the smallest first': [{ sortKey: 'area_asc' }, 'true', 'coalesce(area_sqm, 0)'],
  sold: [{ statusFilter: 'تم البيع' }, 'is_sold'],
  'a price': [{ maxPrice: 9_000_000 }, 'price <= 9000000'],
  'an area': [{ maxArea: 300 }, 'coalesce(area_sqm, 0) <= 300'],
  'a kind of house': [{ propertyTypeFilter: 'villa' }, `property_type_sell = 'villa'`],
  'a kind of land': [{ landTypeFilter: 'industrial' }, `land_type = 'industrial'`],
  'a deed': [{ legalStatusFilter: 'acte_notarie' }, `legal_status = 'acte_notarie'`],
  'a transaction': [{ transactionTypeFilter: 'exchange' }, `transaction_type = 'exchange'`],
  'a bank loan': [{ bankLoanOnly: true }, 'bank_loan_eligible'],
  instalments: [{ installmentsOnly: true }, 'installment_available'],
}

const together = (parts: Record<string, Part>, ...names: string[]): [string, Part] => {
  const chosen: Part[] = names.map((name) => ({ ...ofBoth, ...parts })[name] ?? [{}, 'no such part'])
  const where = chosen.map(([, condition]) => `(${condition})`).join(' and ')
  return [names.join(', '), [Object.assign({}, ...chosen.map(([filters]) => filters)), where, chosen.at(-1)?.[2]]]
}

const combinations = {
  rent: [
    together(ofRentals, 'a wilaya', 'rooms', 'the cheapest first'),
    together(ofRentals, 'two words', 'a price for a night', 'the dearest first'),
    together(ofRentals, 'available', 'an audience', 'trusted', 'the cheapest first'),
    together(ofRentals, 'taken today', 'a common word'),
    together(ofRentals, 'an amenity by its other name', 'negotiable', 'a wilaya', 'the dearest first'),
  ],
  buy: [
    together(ofSales, 'plots', 'an area', 'a price', 'the largest first'),
    together(ofSales, 'houses', 'a deed', 'a wilaya', 'the cheapest first'),
    together(ofSales, 'sold', 'a wilaya', 'a price', 'the cheapest first'),
    together(ofSales, 'available', 'a bank loan', 'the most trusted first'),
    together(ofSales, 'a common word', 'a transaction', 'the smallest first'),
    together(ofSales, 'a kind of house', 'instalments', 'negotiable', 'the dearest first'),
  ],
}

function questionsOf(mode: 'rent' | 'buy', parts: [string, Part][]): Question[] {
  const kind = mode === 'rent' ? '=' : '<>'
  return parts.map(([name, [filters, where, order = 'boost_score desc, views desc']]) => ({
    name: `${mode === 'rent' ? 'to rent' : 'for sale'}: ${name}`,
    filters: { ...ListFilters.none(mode), ...filters },
    sql: `select id::text from houses where ${isOn(filters)} and ${onOffer} and listing_type ${kind} 'rent' and (${where})
      order by is_vip desc, featured desc, ${order}, id`,
  }))
}

/** Every filter, search and order that clients have, and some combinations of them. */
export const houseQuestions: readonly Question[] = [
  ...questionsOf('rent', [...Object.entries({ ...ofBoth, ...ofRentals }), ...combinations.rent]),
  ...questionsOf('buy', [...Object.entries({ ...ofBoth, ...ofSales }), ...combinations.buy]),
]
