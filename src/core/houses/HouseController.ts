import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import { lookUpFamily } from '../backend/lookUpFamily.ts'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { every } from '../device/every.ts'
import { currentModeCell, currentUserCell } from '../people/AuthController.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { elapsedSince } from '../tools/elapsedSince.ts'
import { log } from '../tools/log.ts'
import { Readings } from '../tools/Readings.ts'
import { type BusyDaysController, busyDaysControllerCell } from './BusyDaysController.ts'
import { House } from './House.ts'
import { anyValue, feedColumns, type HouseFilters, type HouseService, houseServiceCell } from './HouseService.ts'
import { type MarkerCache, markerCache } from './MarkerCache.ts'

export interface HouseState {
  /** The feed, page after page. */
  readonly houses: readonly House[]
  /** The signed-in owner's own listings. */
  readonly renterHouses: readonly House[]
  /** The map markers: records that hold what a pin needs, and no more. */
  readonly mapHouses: readonly House[]
  /** The last page that was loaded into the feed. */
  readonly page: number
  readonly hasMore: boolean
  readonly isLoadingMore: boolean
  /** How the last reading for the list ended, or that it is awaited. What the device kept may be on show all the same. */
  readonly feedReading: 'awaited' | 'done' | 'failed'
}

const stateCell = atom<HouseState>({
  houses: [],
  renterHouses: [],
  mapHouses: [],
  page: 0,
  hasMore: true,
  isLoadingMore: false,
  feedReading: 'awaited',
})
export const houseStateCell = atom((get) => get(stateCell))
export const feedHousesCell = atom((get) => get(stateCell).houses)
export const mapHousesCell = atom((get) => get(stateCell).mapHouses)
export const hasMoreHousesCell = atom((get) => get(stateCell).hasMore)
export const isLoadingMoreCell = atom((get) => get(stateCell).isLoadingMore)
export const feedReadingCell = atom((get) => get(stateCell).feedReading)

/** The fullest record of every house that came by, those that a refresh dropped from the feed included. */
const heldCell = atom<ReadonlyMap<string, House>>(new Map())
export const heldHousesCell = atom((get) => get(heldCell))

const readHouseCell = lookUpFamily('[HouseController] getHousesById failed: ', async (store, ids) => {
  const houses = await store.get(houseServiceCell).getHousesById(ids)
  return store.get(houseControllerCell).hold(houses)
})

/** What came by of an owner's listings. */
export const housesOfOwnerCell = atomFamily((ownerId: string) =>
  atom((get) => [...get(heldHousesCell).values()].filter((house) => house.ownerId === ownerId)),
)

/** Any house by its id. One that came by in no list is read, once. */
export const houseByIdCell = atomFamily((id: string) =>
  atom((get) => get(heldHousesCell).get(id) ?? get(readHouseCell(id))),
)

const pageSize = 20
const ownPageSize = 100
const guard = 10_000
const pollPause = 600_000
const retryPauses = [0, 1, 3]
/** What the device kept is older than any record that is held. */
export const nothingNew: ReadonlySet<string> = new Set()

interface Refresh {
  /** Also when the last refresh was just now. */
  readonly force?: boolean
}

/** Keeps the feed, the owner's listings and the map markers. A failed loading leaves what is shown. */
export class HouseController {
  /** What the feed was last asked for. */
  private wantedFilters: HouseFilters = {}
  /** What the feed on show was narrowed to: its next page needs the same. */
  private lastFilters: HouseFilters = {}
  private lastRefreshAt = Number.NEGATIVE_INFINITY
  private lastRenterRefreshAt = Number.NEGATIVE_INFINITY
  private readonly renterReadings = new Readings()
  private lastMapLoadAt = Number.NEGATIVE_INFINITY
  private refresh: Promise<boolean> | undefined
  private readonly pageReadings = new Readings()
  private isMapLoading = false
  private readonly deletedIds = new Set<string>()
  private endPoll: (() => void) | undefined

  constructor(
    private readonly store: Store,
    private readonly service: HouseService,
    private readonly cache: MarkerCache,
    private readonly busyDays: BusyDaysController,
    private readonly ended: AbortSignal,
  ) {}

  get state(): HouseState {
    return this.store.get(stateCell)
  }

  private change(changed: Partial<HouseState>): void {
    if (!this.ended.aborted) this.store.set(stateCell, { ...this.state, ...changed })
  }

  /** The first load of a session: what the device keeps is enough while it is young, else the backend has three tries. */
  async loadHouses(): Promise<void> {
    this.startPoll()
    if (this.store.get(currentModeCell) === 'renter') void this.refreshRenterHouses()

    if (this.cache.isListUsable() && (this.state.houses.length || this.showCachedFeed())) {
      if (this.cache.listCacheNeedsRefresh()) void this.refreshHouses()
      void this.busyDays.refreshToday()
      return
    }
    for (const [retry, seconds] of retryPauses.entries()) {
      if (retry) {
        log(`[HouseController.loadHouses] Retry ${retry}/3 after ${seconds}s delay`)
        await new Promise((resolve) => setTimeout(resolve, seconds * 1000))
      }
      if (await this.refreshHouses()) {
        const { length } = this.state.houses
        if (length) log(`[HouseController.loadHouses] Loaded ${length} houses on attempt ${retry + 1}`)
        return
      }
      if (this.ended.aborted) return
      log(`[HouseController.loadHouses] Attempt ${retry + 1} failed`)
    }
  }

  /** Fills what is still empty from the device, however old it is, and starts the loads that its age calls for. */
  restoreCachedHouses(): void {
    const { houses, renterHouses, mapHouses } = this.state
    if (!houses.length) this.showCachedFeed()
    if (!renterHouses.length && this.store.get(currentModeCell) === 'renter') void this.refreshRenterHouses()
    if (!mapHouses.length) this.showCachedMap()
    if (this.cache.listCacheNeedsRefresh() || !this.cache.isListUsable()) void this.refreshHouses()
    if (!this.cache.isMapUsable()) void this.refreshMapHouses()
    void this.busyDays.refreshToday()
    this.startPoll()
  }

  /**
   * Loads the first page again. Without filters the last ones hold, none at all clear them. Who asks while a refresh
   * runs gets its result; when he wants other filters, they are loaded right after it.
   */
  async refreshHouses({ filters = this.wantedFilters, force = false }: Refresh & { filters?: HouseFilters } = {}) {
    if (this.ended.aborted) return false
    this.wantedFilters = filters
    if (this.refresh) return this.refresh
    if (!force && sameFilters(filters, this.lastFilters) && isRecent(this.lastRefreshAt)) return true

    void this.busyDays.refreshToday()
    this.refresh = this.loadWantedHouses().finally(() => {
      this.refresh = undefined
    })
    return this.refresh
  }

  private async loadWantedHouses(): Promise<boolean> {
    const filters = this.wantedFilters
    const isAnswered = this.state.feedReading === 'done' && covers(this.lastFilters, filters)
    if (!isAnswered) this.change({ feedReading: 'awaited' })
    const rows = await attempt('[HouseController.refreshHouses] Failed: ', () =>
      this.service.getHouses({ page: 0, pageSize, ...filters }),
    )
    if (this.ended.aborted) return false
    if (!sameFilters(filters, this.wantedFilters)) return this.loadWantedHouses()
    if (!rows) {
      this.change({ feedReading: 'failed' })
      return false
    }

    this.pageReadings.outdate() // a page that was asked for before belongs to another list
    const houses = this.hold(rows, filters.renterId ? undefined : feedColumns)
    const hasMore = rows.length === pageSize
    this.change({ houses, page: 0, hasMore, isLoadingMore: false, feedReading: 'done' })
    this.lastFilters = filters
    this.lastRefreshAt = Date.now()
    // Only an unfiltered feed may greet the user at the next start.
    if (covers(filters, {})) void this.cache.cacheHouses(houses)
    return true
  }

  /** Loads the feed again when less of it was asked for than these filters let through. */
  async widenFeed(filters: HouseFilters): Promise<void> {
    const asked = this.refresh ? this.wantedFilters : this.lastFilters
    if (!covers(asked, filters)) await this.refreshHouses({ filters, force: true })
  }

  /** Appends the next page. Answers false when there was nothing to load, or when it failed. */
  async loadMoreHouses(): Promise<boolean> {
    const { isLoadingMore, hasMore } = this.state
    if (isLoadingMore || !hasMore) return false
    const page = this.state.page + 1
    const { lastFilters } = this
    const isNews = this.pageReadings.begin()
    log(`[HouseController.loadMoreHouses] Fetching page ${page}`)
    this.change({ isLoadingMore: true })
    const rows = await attempt('[HouseController.loadMoreHouses] Failed: ', () =>
      this.service.getHouses({ page, pageSize, ...lastFilters }),
    )
    if (this.ended.aborted || !isNews()) return false
    if (!rows) {
      this.change({ isLoadingMore: false, feedReading: 'failed' })
      return false
    }
    // A listing that came or went meanwhile has moved the others from page to page.
    const { houses } = this.state
    const known = new Set(houses.map((house) => house.id))
    const added = this.hold(rows, lastFilters.renterId ? undefined : feedColumns).filter(({ id }) => !known.has(id))
    this.change({
      houses: [...houses, ...added],
      page: rows.length ? page : page - 1,
      hasMore: rows.length === pageSize,
      isLoadingMore: false,
      feedReading: 'done',
    })
    return true
  }

  /** Loads once more what failed: the next page, unless what is there is old, or narrowed to other filters. */
  async tryAgain(): Promise<void> {
    const { page, hasMore } = this.state
    // A longer list would shrink under the user's thumb.
    const isKept = page > 0 || elapsedSince(this.lastRefreshAt) < pollPause
    const goesOn = isKept && hasMore && sameFilters(this.wantedFilters, this.lastFilters)
    await (goesOn ? this.loadMoreHouses() : this.refreshHouses({ force: true }))
  }

  /** The signed-in owner's listings with every column: he edits from them. */
  async refreshRenterHouses({ force = false }: Refresh = {}): Promise<boolean> {
    const user = this.store.get(currentUserCell)
    if (!user?.id) return false
    if (!force && isRecent(this.lastRenterRefreshAt)) return true

    const isNews = this.renterReadings.begin()
    const rows = await attempt('[HouseController.refreshRenterHouses] Failed: ', () => this.loadAllOf(user.id))
    if (!rows || this.ended.aborted) return false
    if (isNews()) this.change({ renterHouses: this.hold(rows) })
    this.lastRenterRefreshAt = Date.now()
    return true
  }

  /** Reads another owner's listings, for his own page. The feed stays as it is. */
  async loadHousesOf(ownerId: string): Promise<boolean> {
    void this.busyDays.refreshToday()
    const rows = await attempt('[HouseController.loadHousesOf] Failed: ', () => this.loadAllOf(ownerId))
    if (!rows || this.ended.aborted) return false
    const known = this.store.get(housesOfOwnerCell(ownerId))
    this.hold(
      rows,
      undefined,
      known.map((house) => house.id),
    )
    return true
  }

  /** A custom plan may have room for more listings than one page. */
  private async loadAllOf(renterId: string, page = 0): Promise<House[]> {
    const houses = await this.service.getHouses({ page, pageSize: ownPageSize, renterId })
    return houses.length < ownPageSize ? houses : [...houses, ...(await this.loadAllOf(renterId, page + 1))]
  }

  async refreshMapHouses({ force = false }: Refresh = {}): Promise<boolean> {
    if (!force) {
      if (this.cache.isMapUsable() && (this.state.mapHouses.length || this.showCachedMap())) {
        if (this.cache.mapNeedsBackgroundRefresh()) void this.loadMapHouses('_backgroundRefreshMapHouses')
        return true
      }
      if (isRecent(this.lastMapLoadAt)) return true
    }
    return this.loadMapHouses('refreshMapHouses')
  }

  private async loadMapHouses(caller: string): Promise<boolean> {
    if (this.isMapLoading) return false
    this.isMapLoading = true
    void this.busyDays.refreshToday()
    const markers = await attempt(`[HouseController.${caller}] Failed: `, () => this.service.getMapHouses())
    this.isMapLoading = false
    if (!markers || this.ended.aborted) return false
    const mapHouses = this.withoutDeleted(markers)
    this.change({ mapHouses })
    this.lastMapLoadAt = Date.now()
    void this.cache.cacheMapHouses(mapHouses)
    return true
  }

  /** Reads one house whole, into the lists that have it. Answers whether it is there; nothing when that stays unknown. */
  async refreshHouse(id: string): Promise<boolean | undefined> {
    const houses = await attempt('[HouseController] refreshHouse failed: ', () => this.service.getHousesById([id]))
    if (!houses || this.ended.aborted) return undefined
    const [house] = this.hold(houses)
    if (house) this.replaceInLists(house)
    return !!house
  }

  /** Counts a view: here at once, on the backend in a moment. */
  async incrementViews(id: string): Promise<void> {
    const known = this.store.get(heldHousesCell).get(id)
    if (known) {
      const house = { ...known, views: known.views + 1 }
      this.hold([house])
      this.replaceInLists(house)
    }
    await this.service.incrementViews(id)
  }

  private replaceInLists(house: House): void {
    const replace = (houses: readonly House[]) => houses.map((known) => (known.id === house.id ? house : known))
    const { houses, renterHouses } = this.state
    this.change({ houses: replace(houses), renterHouses: replace(renterHouses) })
  }

  async deleteHouse(id: string): Promise<void> {
    try {
      await this.service.deleteHouse(id)
    } catch (error) {
      log(`[HouseController.deleteHouse] Error: ${errorText(error)}`)
      throw error
    }
    if (this.ended.aborted) return
    this.deletedIds.add(id)
    const { houses, renterHouses, mapHouses } = this.state
    this.change({
      houses: this.withoutDeleted(houses),
      renterHouses: this.withoutDeleted(renterHouses),
      mapHouses: this.withoutDeleted(mapHouses),
    })
    void this.cache.forgetHouse(id)
    void this.refreshRenterHouses({ force: true })
  }

  /** A reading that was under way while a listing was deleted still brings it. */
  private withoutDeleted(houses: readonly House[]): House[] {
    return houses.filter((house) => !this.deletedIds.has(house.id))
  }

  /** Reads houses that are in no list. Those that are gone are forgotten. */
  async loadHousesById(ids: readonly string[]): Promise<void> {
    const houses = await attempt('[HouseController.loadHousesById] Failed: ', () => this.service.getHousesById(ids))
    if (houses) this.hold(houses, undefined, ids)
    else this.change({ feedReading: 'failed' })
  }

  /**
   * Takes records in. A row with a part of the columns is laid over the record that is held. A house that was asked for
   * and did not come is there no more.
   */
  hold(read: readonly House[], columns?: ReadonlySet<string>, asked: readonly string[] = []): House[] {
    const held = new Map(this.store.get(heldHousesCell))
    for (const id of asked) held.delete(id)
    const houses = this.withoutDeleted(read).map((house) => {
      const known = held.get(house.id)
      return known && columns ? House.withColumns(known, house, columns) : house
    })
    for (const house of houses) held.set(house.id, house)
    if (!this.ended.aborted) this.store.set(heldCell, held)
    return houses
  }

  private showCachedFeed(): boolean {
    const houses = this.cache.readHouses()
    if (!houses?.length) return false
    const feedReading = this.cache.isListUsable() ? 'done' : this.state.feedReading
    this.change({ houses: this.hold(houses, nothingNew), feedReading })
    return true
  }

  private showCachedMap(): boolean {
    const mapHouses = this.cache.readMapHouses()
    if (!mapHouses?.length) return false
    this.change({ mapHouses })
    return true
  }

  private startPoll(): void {
    this.endPoll?.()
    this.endPoll = every(pollPause, () => void this.poll(), this.ended)
  }

  /** More than one page is left alone: the list would shrink under the user's thumb. */
  private async poll(): Promise<void> {
    void this.busyDays.refreshToday()
    if (this.cache.isListFresh()) {
      log(`[HouseController] Poll skipped — list cache is fresh (${this.cache.listAgeSeconds()}s old)`)
    } else if (this.state.page === 0) {
      await this.refreshHouses()
    }
    if (!this.cache.isMapFresh()) await this.refreshMapHouses()
  }
}

const isRecent = (time: number) => elapsedSince(time) < guard

const filterText = (filters: HouseFilters) => JSON.stringify(Object.entries(filters).sort())
const sameFilters = (one: HouseFilters, other: HouseFilters) => one === other || filterText(one) === filterText(other)

/** Does a feed that was narrowed to these filters hold all that the others ask for? */
function covers({ maxPrice, ...loaded }: HouseFilters, wanted: HouseFilters): boolean {
  const asked = new Map<string, unknown>(Object.entries(wanted))
  const isRestricted = ([name, value]: [string, unknown]) => value && value !== anyValue && value !== asked.get(name)
  if (Object.entries(loaded).some(isRestricted)) return false
  return !maxPrice || (!!wanted.maxPrice && wanted.maxPrice <= maxPrice)
}

export const houseControllerCell = atom(
  (get) =>
    new HouseController(
      get(storeCell),
      get(houseServiceCell),
      markerCache,
      get(busyDaysControllerCell),
      get(sessionEndCell),
    ),
)
