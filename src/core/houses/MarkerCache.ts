import { row } from '../backend/row.ts'
import { forgetAtSessionEnd } from '../backend/session.ts'
import { Box } from '../device/Box.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { House } from './House.ts'

const layout = 4
const minute = 60_000
export const freshFor = 15 * minute
const usableFor = 60 * minute
/** The age of a list whose time is missing, or lies in the future by this phone's clock. */
const ancient = 999_999_000

interface List {
  readonly houses: string
  readonly time: string
  readonly count: string
  readonly kind: string
  readonly place: string
}

const feed: List = {
  houses: 'cached_houses',
  time: 'cache_timestamp',
  count: 'cached_house_count',
  kind: 'houses',
  place: 'cache',
}
const map: List = {
  houses: 'cached_map_houses',
  time: 'map_cache_timestamp',
  count: 'cached_map_house_count',
  kind: 'MAP houses',
  place: 'map cache',
}
const saved: List = {
  houses: 'cached_saved_houses',
  time: 'saved_cache_timestamp',
  count: 'cached_saved_house_count',
  kind: 'saved houses',
  place: 'saved houses',
}
const lists = [feed, map, saved]

/**
 * The last feed, the map's markers and the saved houses, kept on the device: the app shows houses right after its
 * start, even without a network. Where the device refuses storage, it behaves as if it were empty.
 */
export class MarkerCache {
  private box: Box | undefined
  private hits = 0
  private misses = 0

  async init(): Promise<void> {
    if (this.box) return
    try {
      const box = await Box.open('marker_cache')
      const version = box.get('cache_version') ?? 0
      log(`[MarkerCache] Initialized, version=${version}`)
      if (version !== layout) {
        await box.clear()
        await box.put('cache_version', layout)
      }
      this.hits = Number(box.get('cache_hit_count') ?? 0)
      this.misses = Number(box.get('cache_miss_count') ?? 0)
      this.box = box
    } catch (error) {
      log(`[MarkerCache] Init failed: ${errorText(error)}`)
    }
  }

  cacheHouses(houses: readonly House[]): Promise<void> {
    return this.write(feed, houses, Date.now())
  }

  cacheMapHouses(houses: readonly House[]): Promise<void> {
    return this.write(map, houses, Date.now())
  }

  cacheSavedHouses(houses: readonly House[]): Promise<void> {
    return this.write(saved, houses, Date.now())
  }

  /** The feed as it was last loaded, however old. */
  readHouses(): House[] | undefined {
    const houses = this.read(feed)
    if (houses) this.hits += 1
    else this.misses += 1
    void this.writeCounts().catch(() => undefined)
    return houses
  }

  readMapHouses(): House[] | undefined {
    return this.read(map)
  }

  readSavedHouses(): House[] | undefined {
    return this.read(saved)
  }

  /** Removes a deleted listing from all lists. Their age doesn't change by it. */
  async forgetHouse(id: string): Promise<void> {
    for (const list of lists) {
      const houses = this.read(list)
      const kept = houses?.filter((house) => house.id !== id)
      if (kept && kept.length !== houses?.length) await this.write(list, kept, this.timeOf(list))
    }
  }

  /** Empties all lists at the end of a session: the user's own listings are among them. */
  async forgetAll(): Promise<void> {
    for (const list of lists) await this.write(list, [], 0)
  }

  isListUsable(): boolean {
    return this.ageOf(feed) <= usableFor
  }

  isListFresh(): boolean {
    return this.ageOf(feed) <= freshFor
  }

  isMapUsable(): boolean {
    return this.ageOf(map) <= usableFor
  }

  isMapFresh(): boolean {
    return this.ageOf(map) <= freshFor
  }

  listAgeSeconds(): number {
    return Math.trunc(this.ageOf(feed) / 1000)
  }

  /** The feed may be shown, but should be read again in the background. */
  listCacheNeedsRefresh(): boolean {
    return this.needsRefresh(feed)
  }

  mapNeedsBackgroundRefresh(): boolean {
    return this.needsRefresh(map)
  }

  private needsRefresh(list: List): boolean {
    if (!this.box) return false
    return !this.timeOf(list) || (this.ageOf(list) > freshFor && this.ageOf(list) <= usableFor)
  }

  private timeOf(list: List): number {
    return Number(this.box?.get(list.time) ?? 0)
  }

  private ageOf(list: List): number {
    const time = this.timeOf(list)
    const age = Date.now() - time
    return time && age >= 0 ? age : ancient
  }

  private read(list: List): House[] | undefined {
    const text = this.box?.get(list.houses)
    if (typeof text !== 'string' || !text || !this.timeOf(list)) return undefined
    try {
      const stored: unknown = JSON.parse(text)
      if (!Array.isArray(stored)) throw new TypeError('no list')
      const houses = stored.map((house) => House.fromJson(row(house)))
      const age = this.ageOf(list)
      const state = age <= freshFor ? 'fresh' : age <= usableFor ? 'stale-but-usable' : 'very stale'
      const advice = list === feed && state === 'stale-but-usable' ? ' — trigger background refresh' : ''
      log(`[MarkerCache] Loaded ${houses.length} ${list.kind} (${state}, ${Math.trunc(age / 1000)}s old${advice})`)
      return houses
    } catch (error) {
      log(`[MarkerCache] Failed to read ${list.place}: ${errorText(error)}`)
      return undefined
    }
  }

  private async write(list: List, houses: readonly House[], time: number): Promise<void> {
    if (!this.box) return
    try {
      await this.box.put(list.houses, JSON.stringify(houses.map(House.toJson)))
      await this.box.put(list.time, time)
      await this.box.put(list.count, houses.length)
      if (list === feed) await this.writeCounts()
      log(`[MarkerCache] Cached ${houses.length} ${list.kind}`)
    } catch (error) {
      log(`[MarkerCache] Failed to cache ${list.kind.toLowerCase()}: ${errorText(error)}`)
    }
  }

  private async writeCounts(): Promise<void> {
    await this.box?.put('cache_hit_count', this.hits)
    await this.box?.put('cache_miss_count', this.misses)
  }
}

/** One for the device, not one for each session. */
export const markerCache = new MarkerCache()

forgetAtSessionEnd(() => void markerCache.forgetAll())
