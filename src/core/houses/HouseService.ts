import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { needNetwork } from '../backend/needNetwork.ts'
import { readAllRows } from '../backend/readAllRows.ts'
import { readRowsById } from '../backend/readRowsById.ts'
import { isMissingFunction } from '../backend/refusals.ts'
import { type Row, whole } from '../backend/row.ts'
import { clientCell } from '../backend/session.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { BusyRange } from './BusyRange.ts'
import { House } from './House.ts'
import type { ListFilters } from './ListFilters.ts'
import { listedHouses } from './listedHouses.ts'

interface Page {
  /** The last house of the page before, exactly as the backend returned it. */
  readonly after?: House | undefined
  readonly pageSize?: number
}

export const usualPageSize = 20

const columnList = (names: string) => names.trim().split(/,\s+/)

/** The columns of a row in the feed: cards, filters and the check of who may see a house need them. */
export const feedColumns: ReadonlySet<string> = new Set(
  columnList(`
    id, title, property_type, wilaya, price, rooms, baths, guest_type, status, featured, views, amenities, lat, lng,
    owner_id, owner_name, owner_online, response_time, distance, address, family_only, price_negotiable, show_on_map,
    is_vip, is_for_sale, is_trusted, rating, rating_count, image_urls, cover_image_url, plan_expires_at,
    owner_plan_name, boost_score, is_enabled, listing_type, transaction_type, area_sqm, legal_status,
    listing_trust_score, is_sold, created_at, max_guests, pricing_mode, extra_people_after, extra_charge,
    minimum_stay_days, rental_rules, yearly_rent_available, country, bedrooms, bathrooms, kitchens, living_rooms,
    property_type_sell, land_type, ownership_type, bank_loan_eligible, installment_available, number_of_facades,
    frozen_at, archived_at
  `),
)

/** The columns that a pin and its card need at once. */
export const markerColumns = columnList(`
  id, title, cover_image_url, lat, lng, price, rooms, baths, max_guests, listing_type, transaction_type, is_vip,
  is_trusted, is_enabled, show_on_map, is_sold, boost_score, owner_plan_name, plan_expires_at, wilaya, property_type,
  country
`)

const markerLimit = 200
const lastOnes = { ascending: false, nullsFirst: false }

/** Reads and writes listings. */
export class HouseService {
  constructor(private readonly client: BackendClient) {}

  /** One page of the houses on offer, filtered and sorted. */
  getHouses(filters: ListFilters, { after, pageSize = usualPageSize }: Page = {}): Promise<House[]> {
    return logged('getHouses', async () => {
      needNetwork()
      const { data, error } = await listedHouses(this.client, [...feedColumns], filters, after)
        .limit(pageSize)
        .retry(false) // FeedController counts the tries itself
        .overrideTypes<Record<string, unknown>[], { merge: false }>()
      if (error) throw error
      log(`[HouseService] getHouses pageSize=${pageSize} returned ${data.length} houses`)
      return data.map(House.fromJson)
    })
  }

  /** All listings of one owner with every column, disabled ones included. */
  getHousesOf(ownerId: string): Promise<House[]> {
    return logged('getHousesOf', async () => {
      const rows = await readAllRows((from, to) =>
        this.client
          .from('houses')
          .select('*')
          .eq('owner_id', ownerId)
          .order('boost_score', lastOnes)
          .order('created_at', lastOnes)
          .order('id')
          .range(from, to),
      )
      return rows.map(House.fromJson)
    })
  }

  /** The houses on the map, with only the columns that a pin needs. */
  getMapHouses(): Promise<House[]> {
    return logged('getMapHouses', async () => {
      needNetwork()
      const { data, error } = await this.client
        .from('houses')
        .select(markerColumns.join(', '))
        .eq('is_enabled', true)
        .is('frozen_at', null)
        .or('show_on_map.eq.true,show_on_map.is.null')
        .order('boost_score', lastOnes)
        .order('created_at', lastOnes)
        .range(0, markerLimit - 1)
        .overrideTypes<Record<string, unknown>[], { merge: false }>()
      if (error) throw error
      log(`[HouseService] getMapHouses page=0 pageSize=${markerLimit} returned ${data.length} houses`)
      return data.map(House.fromJson)
    })
  }

  /** One listing with all columns, also when it is disabled. Returns `undefined` when it doesn't exist. */
  async getHouse(id: string): Promise<House | undefined> {
    const [house] = await this.getHousesById([id])
    return house
  }

  async getHousesById(ids: readonly string[]): Promise<House[]> {
    return (await readRowsById(this.client, 'houses', ids)).map(House.fromJson)
  }

  /**
   * Stores a new listing, unless there is one with its id: the caller has made the id, so that a second try after a lost
   * answer, or from another window, changes nothing. Returns whether the listing was stored.
   */
  async addHouse(house: House): Promise<boolean> {
    const columns = { id: house.id, ...House.toRow(house) }
    const { data, error } = await this.client.from('houses').upsert(columns, { ignoreDuplicates: true }).select('id')
    if (error) {
      log(`[HouseService] ❌ addHouse INSERT FAILED: ${errorText(error)}`)
      log(`[HouseService] ❌ Insert data keys: ${Object.keys(columns)}`)
      throw error
    }
    if (data.length) log(`[HouseService] ✅ House inserted with id: ${house.id}`)
    return data.length > 0
  }

  /** Writes the columns that differ from the loaded record, and returns the listing as stored. */
  async updateHouse(loaded: House, changed: House): Promise<House> {
    const columns = House.changes(loaded, changed)
    return Object.keys(columns).length ? this.writeColumns(loaded.id, columns) : changed
  }

  /** Writes these columns, even if the phone's record has the same values already. Returns the listing as stored. */
  async writeColumns(id: string, columns: Row): Promise<House> {
    const { data, error } = await this.client.from('houses').update(columns).eq('id', id).select('*')
    if (error) throw error
    if (!data[0]) throw new Error(`The house ${id} was not changed: it is gone, or another's`)
    return House.fromJson(data[0])
  }

  /** Deletes a listing. One that is gone already counts as deleted. Raises when the listing is still there. */
  async deleteHouse(id: string): Promise<void> {
    const { data, error } = await this.client.from('houses').delete().eq('id', id).select('id')
    if (error) throw error
    if (!data.length && (await this.getHouse(id))) throw new Error(`The house ${id} was not deleted: it is another's`)
  }

  /** Counts one view. */
  async incrementViews(houseId: string): Promise<void> {
    await attempt('[HouseService] ❌ incrementViews failed: ', async () => {
      const { error } = await this.client.rpc('increment_house_views', { house_id: houseId })
      if (error && !isMissingFunction(error)) throw error
      if (error) await this.writeViews(houseId)
    })
  }

  /** Only for older backends, which lack `increment_house_views`. Two views at once may count as one here. */
  private async writeViews(houseId: string): Promise<void> {
    const houses = this.client.from('houses')
    const read = await houses.select('views').eq('id', houseId).maybeSingle()
    if (read.error) throw read.error
    if (!read.data) return
    const { error } = await houses.update({ views: whole(read.data.views) + 1 }).eq('id', houseId)
    if (error) throw error
  }

  /** The stays and blocks that touch a day, in all houses. */
  getBusyHouses(day: string): Promise<BusyRange[]> {
    return this.readBusyDays((query) => query.lte('check_in', day).gte('check_out', day))
  }

  /** The present and coming stays and blocks of one house. */
  getBusyDaysOf(houseId: string): Promise<BusyRange[]> {
    return this.readBusyDays((query) => query.eq('house_id', houseId))
  }

  private async readBusyDays(narrow: (query: BusyDaysQuery) => BusyDaysQuery): Promise<BusyRange[]> {
    const rows = await readAllRows((from, to) =>
      narrow(busyDays(this.client))
        .order('house_id')
        .order('check_in')
        .order('check_out')
        .order('kind')
        .range(from, to),
    )
    return rows.map(BusyRange.fromJson)
  }
}

const busyDays = (client: BackendClient) => client.from('busy_days').select('*')
type BusyDaysQuery = ReturnType<typeof busyDays>

async function logged<T>(name: string, step: () => Promise<T>): Promise<T> {
  try {
    return await step()
  } catch (error) {
    log(`[HouseService] ❌ ${name} failed: ${errorText(error)}`)
    throw error
  }
}

export const houseServiceCell = atom((get) => new HouseService(get(clientCell)))
