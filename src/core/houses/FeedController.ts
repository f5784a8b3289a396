import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { every } from '../device/every.ts'
import { attempt } from '../tools/attempt.ts'
import { elapsedSince } from '../tools/elapsedSince.ts'
import { log } from '../tools/log.ts'
import { Readings } from '../tools/Readings.ts'
import { type BusyDaysController, busyDaysControllerCell } from './BusyDaysController.ts'
import {
  type HeldHousesController,
  heldHousesControllerCell,
  heldListCell,
  nothingNew,
} from './HeldHousesController.ts'
import type { House } from './House.ts'
import { anyValue, feedColumns, type HouseFilters, type HouseService, houseServiceCell } from './HouseService.ts'
import { type MarkerCache, markerCache } from './MarkerCache.ts'
import { isRecent, pollPause, type Refresh } from './refresh.ts'

interface FeedState {
  /** Page after page. */
  readonly ids: readonly string[]
  /** The last page that was loaded. */
  readonly page: number
  readonly hasMore: boolean
  readonly isLoadingMore: boolean
  /** How the last reading for the list ended, or that it is awaited. What the device kept may be on show all the same. */
  readonly reading: 'awaited' | 'done' | 'failed'
}

const stateCell = atom<FeedState>({ ids: [], page: 0, hasMore: true, isLoadingMore: false, reading: 'awaited' })
export const feedHousesCell = heldListCell(atom((get) => get(stateCell).ids))
export const hasMoreHousesCell = atom((get) => get(stateCell).hasMore)
export const isLoadingMoreCell = atom((get) => get(stateCell).isLoadingMore)
export const feedReadingCell = atom((get) => get(stateCell).reading)

const pageSize = 20
const retryPauses = [0, 1, 3]

/** Keeps what clients browse: page after page, narrowed as they wish. A failed loading leaves what is shown. */
export class FeedController {
  /** What the feed was last asked for. */
  private wantedFilters: HouseFilters = {}
  /** What the feed on show was narrowed to: its next page needs the same. */
  private lastFilters: HouseFilters = {}
  private lastRefreshAt = Number.NEGATIVE_INFINITY
  private running: Promise<boolean> | undefined
  private readonly pageReadings = new Readings()
  private endPoll: (() => void) | undefined

  constructor(
    private readonly store: Store,
    private readonly service: HouseService,
    private readonly held: HeldHousesController,
    private readonly cache: MarkerCache,
    private readonly busyDays: BusyDaysController,
    private readonly ended: AbortSignal,
  ) {}

  private get state(): FeedState {
    return this.store.get(stateCell)
  }

  private change(changed: Partial<FeedState>): void {
    if (!this.ended.aborted) this.store.set(stateCell, { ...this.state, ...changed })
  }

  /** The first load of a session: what the device keeps is enough while it is young, else the backend has three tries. */
  async load(): Promise<void> {
    this.follow()
    if (this.cache.isListUsable() && (this.state.ids.length || this.showCached())) {
      if (this.cache.listCacheNeedsRefresh()) void this.refresh()
      void this.busyDays.refreshToday()
      return
    }
    for (const [retry, seconds] of retryPauses.entries()) {
      if (retry) {
        log(`[HouseController.loadHouses] Retry ${retry}/3 after ${seconds}s delay`)
        await new Promise((resolve) => setTimeout(resolve, seconds * 1000))
      }
      if (await this.refresh()) {
        const { length } = this.state.ids
        if (length) log(`[HouseController.loadHouses] Loaded ${length} houses on attempt ${retry + 1}`)
        return
      }
      if (this.ended.aborted) return
      log(`[HouseController.loadHouses] Attempt ${retry + 1} failed`)
    }
  }

  /** Shows what the device kept, however old, and starts the load that its age calls for. */
  restore(): void {
    if (!this.state.ids.length) this.showCached()
    if (this.cache.listCacheNeedsRefresh() || !this.cache.isListUsable()) void this.refresh()
    void this.busyDays.refreshToday()
    this.follow()
  }

  /**
   * Loads the first page again. Without filters the last ones hold, none at all clear them. Who asks while a refresh
   * runs gets its result; when he wants other filters, they are loaded right after it.
   */
  async refresh({ filters = this.wantedFilters, force = false }: Refresh & { filters?: HouseFilters } = {}) {
    if (this.ended.aborted) return false
    this.wantedFilters = filters
    if (this.running) return this.running
    if (!force && sameFilters(filters, this.lastFilters) && isRecent(this.lastRefreshAt)) return true

    void this.busyDays.refreshToday()
    this.running = this.loadWanted().finally(() => {
      this.running = undefined
    })
    return this.running
  }

  private async loadWanted(): Promise<boolean> {
    const filters = this.wantedFilters
    const isAnswered = this.state.reading === 'done' && covers(this.lastFilters, filters)
    if (!isAnswered) this.change({ reading: 'awaited' })
    const rows = await attempt('[HouseController.refreshHouses] Failed: ', () =>
      this.service.getHouses({ page: 0, pageSize, ...filters }),
    )
    if (this.ended.aborted) return false
    if (!sameFilters(filters, this.wantedFilters)) return this.loadWanted()
    if (!rows) {
      this.change({ reading: 'failed' })
      return false
    }

    this.pageReadings.outdate() // a page that was asked for before belongs to another list
    const houses = this.held.hold(rows, feedColumns)
    this.change({
      ids: idsOf(houses),
      page: 0,
      hasMore: rows.length === pageSize,
      isLoadingMore: false,
      reading: 'done',
    })
    this.lastFilters = filters
    this.lastRefreshAt = Date.now()
    // Only an unfiltered feed may greet the user at the next start.
    if (covers(filters, {})) void this.cache.cacheHouses(houses)
    return true
  }

  /** Loads the feed again when less of it was asked for than these filters let through. */
  async widen(filters: HouseFilters): Promise<void> {
    const asked = this.running ? this.wantedFilters : this.lastFilters
    if (!covers(asked, filters)) await this.refresh({ filters, force: true })
  }

  /** Appends the next page. Answers false when there was nothing to load, or when it failed. */
  async loadMore(): Promise<boolean> {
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
      this.change({ isLoadingMore: false, reading: 'failed' })
      return false
    }
    // A listing that came or went meanwhile has moved the others from page to page.
    const ids = new Set([...this.state.ids, ...idsOf(this.held.hold(rows, feedColumns))])
    this.change({
      ids: [...ids],
      page: rows.length ? page : page - 1,
      hasMore: rows.length === pageSize,
      isLoadingMore: false,
      reading: 'done',
    })
    return true
  }

  /** Loads once more what failed: the next page, unless what is there is old, or narrowed to other filters. */
  async tryAgain(): Promise<void> {
    const { page, hasMore } = this.state
    // A longer list would shrink under the user's thumb.
    const isKept = page > 0 || elapsedSince(this.lastRefreshAt) < pollPause
    const goesOn = isKept && hasMore && sameFilters(this.wantedFilters, this.lastFilters)
    await (goesOn ? this.loadMore() : this.refresh({ force: true }))
  }

  private showCached(): boolean {
    const houses = this.cache.readHouses()
    if (!houses?.length) return false
    const reading = this.cache.isListUsable() ? 'done' : this.state.reading
    this.change({ ids: idsOf(this.held.hold(houses, nothingNew)), reading })
    return true
  }

  /** From now on it is read again every ten minutes. */
  private follow(): void {
    this.endPoll?.()
    this.endPoll = every(pollPause, () => void this.poll(), this.ended)
  }

  /** More than one page is left alone: the list would shrink under the user's thumb. */
  private async poll(): Promise<void> {
    void this.busyDays.refreshToday()
    if (this.cache.isListFresh()) {
      log(`[HouseController] Poll skipped — list cache is fresh (${this.cache.listAgeSeconds()}s old)`)
    } else if (this.state.page === 0) {
      await this.refresh()
    }
  }
}

const idsOf = (houses: readonly House[]) => houses.map((house) => house.id)

const filterText = (filters: HouseFilters) => JSON.stringify(Object.entries(filters).sort())
const sameFilters = (one: HouseFilters, other: HouseFilters) => one === other || filterText(one) === filterText(other)

/** Does a feed that was narrowed to these filters hold all that the others ask for? */
function covers({ maxPrice, ...loaded }: HouseFilters, wanted: HouseFilters): boolean {
  const asked = new Map<string, unknown>(Object.entries(wanted))
  const isRestricted = ([name, value]: [string, unknown]) => value && value !== anyValue && value !== asked.get(name)
  if (Object.entries(loaded).some(isRestricted)) return false
  return !maxPrice || (!!wanted.maxPrice && wanted.maxPrice <= maxPrice)
}

export const feedControllerCell = atom(
  (get) =>
    new FeedController(
      get(storeCell),
      get(houseServiceCell),
      get(heldHousesControllerCell),
      markerCache,
      get(busyDaysControllerCell),
      get(sessionEndCell),
    ),
)
