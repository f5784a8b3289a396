import { atom } from 'jotai/vanilla'
import type { Reading } from '../backend/Known.ts'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { every } from '../device/every.ts'
import { todayCell } from '../device/todayCell.ts'
import { attempt } from '../tools/attempt.ts'
import { elapsedSince } from '../tools/elapsedSince.ts'
import { log } from '../tools/log.ts'
import { Readings } from '../tools/Readings.ts'
import { type BusyDaysController, busyDaysControllerCell, isTodayKnownCell } from './BusyDaysController.ts'
import {
  type HeldHousesController,
  heldHousesCell,
  heldHousesControllerCell,
  heldListCell,
  nothingNew,
} from './HeldHousesController.ts'
import type { House } from './House.ts'
import { feedColumns, type HouseService, houseServiceCell, usualPageSize } from './HouseService.ts'
import { ListFilters, listingModes } from './ListFilters.ts'
import { freshFor, type MarkerCache, markerCache } from './MarkerCache.ts'
import { isRecent, pollPause, type Refresh } from './refresh.ts'

/** The houses that the backend has returned for one set of filters, page after page. */
export interface HouseList {
  /** `undefined` until there is an answer, or a list that the device has kept from an earlier visit. */
  readonly ids?: readonly string[]
  /** How the last request ended. Even after a failure there may be houses to show, from an earlier one. */
  readonly reading: Reading
  readonly pages: number
  /** When the first page was read. */
  readonly readAt: number
  /** The next page begins after this house, taken as the backend returned it. */
  readonly last?: House | undefined
  readonly hasMore: boolean
  readonly isLoadingMore: boolean
}

const unread: HouseList = {
  reading: 'awaited',
  pages: 0,
  readAt: Number.NEGATIVE_INFINITY,
  hasMore: false,
  isLoadingMore: false,
}

const listsCell = atom<ReadonlyMap<string, HouseList>>(new Map())
/** Returns the list for the given filters, as far as it was read in this session. */
export const houseListsCell = atom((get) => (filters: ListFilters) => {
  return get(listsCell).get(ListFilters.listKey(filters)) ?? unread
})

const shownCell = atom(ListFilters.none('rent'))
/** The list that clients were last shown. */
export const feedHousesCell = heldListCell(atom((get) => get(houseListsCell)(get(shownCell)).ids ?? []))

const retryPauses = [0, 1, 3]
/** In milliseconds. A failed request is repeated after this time. */
const retryPause = 60_000

/** Keeps the lists that clients browse. A failed request keeps what is shown. */
export class FeedController {
  private readonly readings = new Map<string, Readings<boolean>>()
  private endPoll: (() => void) | undefined

  constructor(
    private readonly store: Store,
    private readonly service: HouseService,
    private readonly held: HeldHousesController,
    private readonly cache: MarkerCache,
    private readonly busyDays: BusyDaysController,
    private readonly ended: AbortSignal,
  ) {}

  private listOf(filters: ListFilters): HouseList {
    return this.store.get(houseListsCell)(filters)
  }

  private change(filters: ListFilters, changed: Partial<HouseList>): void {
    if (this.ended.aborted) return
    const list = { ...this.listOf(filters), ...changed }
    this.store.set(listsCell, (lists) => new Map(lists).set(ListFilters.listKey(filters), list))
  }

  /** The first load of a session. A young list on the device is enough, else the backend gets three tries. */
  async load(): Promise<void> {
    this.follow()
    if (this.cache.isListUsable() && this.hasShown()) {
      if (this.cache.listCacheNeedsRefresh()) void this.refresh()
      void this.busyDays.refreshToday()
      return
    }
    const tries = await this.insist(() => this.refresh())
    const { length } = this.store.get(feedHousesCell)
    if (tries && length) log(`[HouseController.loadHouses] Loaded ${length} houses on attempt ${tries}`)
  }

  /** Tries up to three times. Returns how many tries it took, or `undefined` if all have failed. */
  private async insist(read: () => Promise<boolean>): Promise<number | undefined> {
    for (const [retry, seconds] of retryPauses.entries()) {
      if (retry) {
        log(`[HouseController.loadHouses] Retry ${retry}/3 after ${seconds}s delay`)
        await new Promise((resolve) => setTimeout(resolve, seconds * 1000))
      }
      if (await read()) return retry + 1
      if (this.ended.aborted) return
      log(`[HouseController.loadHouses] Attempt ${retry + 1} failed`)
    }
  }

  /** Shows the list that the device has kept, however old. Reads it again if it is too old. */
  restore(): void {
    if (!this.hasShown() || this.cache.listCacheNeedsRefresh() || !this.cache.isListUsable()) void this.refresh()
    void this.busyDays.refreshToday()
    this.follow()
  }

  /** Call when the list of these filters comes on show. It is only read if it was not read a short time ago. */
  async show(filters: ListFilters): Promise<void> {
    this.store.set(shownCell, filters)
    const { reading, readAt } = this.listOf(filters)
    if (reading !== 'done' || elapsedSince(readAt) > freshFor) await this.refresh()
  }

  /** Reads the list on show again. Calls share a request that is under way, unless they force a new one. */
  async refresh({ force = false }: Refresh = {}): Promise<boolean> {
    if (this.ended.aborted) return false
    const filters = this.store.get(shownCell)
    if (force) this.outdateOthers(filters)
    const { reading, readAt } = this.listOf(filters)
    if (!force && reading === 'done' && isRecent(readAt)) return true
    void this.busyDays.refreshToday()
    return this.read(filters, force)
  }

  /** Marks all other lists as old, so that they are read again when they are next shown. */
  private outdateOthers(filters: ListFilters): void {
    const shown = ListFilters.listKey(filters)
    const outdated = (key: string, list: HouseList) => (key === shown ? list : { ...list, readAt: unread.readAt })
    this.store.set(listsCell, (lists) => new Map([...lists].map(([key, list]) => [key, outdated(key, list)])))
  }

  private read(filters: ListFilters, force = false): Promise<boolean> {
    const key = ListFilters.listKey(filters)
    const readings = this.readings.get(key) ?? new Readings()
    this.readings.set(key, readings)
    if (force) readings.outdate()
    return readings.share(() => this.readFirstPage(filters, readings.begin()))
  }

  private async readFirstPage(filters: ListFilters, isNews: () => boolean): Promise<boolean> {
    if (this.listOf(filters).reading === 'failed') this.change(filters, { reading: 'awaited' })
    const rows = await attempt('[HouseController.refreshHouses] Failed: ', () => this.service.getHouses(filters))
    if (this.ended.aborted) return false
    if (!isNews()) return this.read(filters)
    if (!rows) {
      this.change(filters, { reading: 'failed' })
      return false
    }
    this.held.hold(rows, feedColumns)
    this.change(filters, { ...firstPage(rows), reading: 'done', readAt: Date.now() })
    if (ListFilters.isWhole(filters)) this.keepOnDevice()
    return true
  }

  /** Appends the next page. Returns false when there was nothing to load, or when it failed. */
  async loadMore(filters: ListFilters): Promise<boolean> {
    const { last, hasMore, isLoadingMore, pages } = this.listOf(filters)
    if (!last || !hasMore || isLoadingMore) return false
    log(`[HouseController.loadMoreHouses] Fetching page ${pages}`)
    this.change(filters, { isLoadingMore: true })
    const rows = await attempt('[HouseController.loadMoreHouses] Failed: ', () =>
      this.service.getHouses(filters, { after: last }),
    )
    const list = this.listOf(filters)
    if (this.ended.aborted || list.last !== last) return false // the list was read again meanwhile
    if (!rows) {
      this.change(filters, { isLoadingMore: false, reading: 'failed' })
      return false
    }
    this.held.hold(rows, feedColumns)
    this.change(filters, {
      ids: [...new Set([...(list.ids ?? []), ...idsOf(rows)])], // a house that has moved may come twice
      last: rows.at(-1) ?? last,
      pages: pages + 1,
      hasMore: rows.length === usualPageSize,
      isLoadingMore: false,
      reading: 'done',
    })
    return true
  }

  /**
   * Call after a failure, when the user tries again or the network has returned: a new connection may fail its first
   * requests. Reads the next page, if there is one. Otherwise, or when there is only one old page, reads the list from
   * the start.
   */
  async tryAgain(): Promise<void> {
    await this.insist(async () => {
      const filters = this.store.get(shownCell)
      const { reading, pages, readAt, hasMore } = this.listOf(filters)
      if (reading !== 'failed') return true // it has come meanwhile, or the user looks at another list
      // Reading a list of several pages from the start would shorten it under the user's thumb.
      const goesOn = hasMore && (pages > 1 || elapsedSince(readAt) < pollPause)
      return goesOn ? this.loadMore(filters) : this.refresh({ force: true })
    })
  }

  /** Stores the first page of both modes for the next start, even if the user has opened only one of them. */
  private keepOnDevice(): void {
    const held = this.store.get(heldHousesCell)
    const pages = listingModes.map((mode) => {
      const whole = ListFilters.none(mode)
      const { ids, readAt } = this.listOf(whole)
      if (elapsedSince(readAt) > freshFor) void this.read(whole)
      return (ids ?? []).slice(0, usualPageSize)
    })
    void this.cache.cacheHouses(pages.flat().flatMap((id) => held.get(id) ?? []))
  }

  /** True if there is a list to show, even if it is only the one that the device has kept. */
  private hasShown(): boolean {
    if (!this.store.get(feedHousesCell).length) this.showCached()
    return this.store.get(feedHousesCell).length > 0
  }

  private showCached(): void {
    const houses = this.held.hold(this.cache.readHouses() ?? [], nothingNew)
    const isUsable = this.cache.isListUsable()
    for (const mode of listingModes) {
      const page = houses.filter((house) => (house.listingType === 'rent') === (mode === 'rent'))
      if (!page.length) continue
      const readAt = Date.now() - this.cache.listAgeSeconds() * 1000
      // A page may have grown short since it was kept, as when its owner has deleted a listing: only the backend knows
      // where the list ends.
      const list = { ...firstPage(page), hasMore: true, readAt }
      this.change(ListFilters.none(mode), { ...list, ...(isUsable && { reading: 'done' }) })
    }
  }

  /** Reads the list every ten minutes from now on, and at midnight what depends on the day. */
  private follow(): void {
    this.endPoll?.()
    const endTimer = every(pollPause, () => void this.poll(), this.ended)
    const endRetries = every(retryPause, () => void this.catchUp(), this.ended)
    const endDays = this.store.sub(todayCell, () => this.beginDay())
    // Without a network the app can't know which houses are free, so it reads that as soon as the network is back.
    const readStays = () => void this.busyDays.refreshToday()
    globalThis.window?.addEventListener('online', readStays)
    this.endPoll = () => {
      endTimer()
      endRetries()
      endDays()
      globalThis.window?.removeEventListener('online', readStays)
    }
    this.ended.addEventListener('abort', this.endPoll)
  }

  /** Reads what is still missing: a phone that wakes with a dead line is not told when it works again. */
  private async catchUp(): Promise<void> {
    const isTodayKnown = () => this.store.get(isTodayKnownCell)()
    if (!isTodayKnown()) await this.busyDays.refreshToday()
    if (isTodayKnown()) await this.tryAgain()
  }

  /** Call at midnight: other houses are taken on the new day. */
  private beginDay(): void {
    if (this.ended.aborted) return
    void this.busyDays.refreshToday({ force: true })
    if (ListFilters.dependOnToday(this.store.get(shownCell))) void this.refreshAtStart()
  }

  /** A list of several pages is left alone: reading it again would shorten it under the user's thumb. */
  private async poll(): Promise<void> {
    void this.busyDays.refreshToday()
    if (this.cache.isListFresh()) {
      log(`[HouseController] Poll skipped — list cache is fresh (${this.cache.listAgeSeconds()}s old)`)
    } else if (this.isAtStart()) {
      await this.refresh()
    }
  }

  /**
   * Call when something outside the Houses tab has changed the houses, or when another page is pulled down. A list of
   * several pages stays as it is: reading it again would throw the user back.
   */
  async refreshAtStart(): Promise<void> {
    if (this.isAtStart()) await this.refresh({ force: true })
    else this.outdateOthers(this.store.get(shownCell))
  }

  private isAtStart(): boolean {
    return this.listOf(this.store.get(shownCell)).pages <= 1
  }
}

const idsOf = (houses: readonly House[]) => houses.map((house) => house.id)

const firstPage = (rows: readonly House[]) => ({
  ids: idsOf(rows),
  last: rows.at(-1),
  pages: 1,
  hasMore: rows.length === usualPageSize,
  isLoadingMore: false,
})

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
