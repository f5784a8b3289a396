import { atom } from 'jotai/vanilla'
import { Known, type Reading } from '../backend/Known.ts'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { currentUserCell } from '../people/AuthController.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { Readings } from '../tools/Readings.ts'
import { type HeldHousesController, heldHousesControllerCell, heldListCell } from './HeldHousesController.ts'
import type { House } from './House.ts'
import { type HouseService, houseServiceCell } from './HouseService.ts'
import { type MarkerCache, markerCache } from './MarkerCache.ts'
import { isRecent, type Refresh } from './refresh.ts'

const idsCell = atom<readonly string[]>([])
const listingsCell = heldListCell(idsCell)
const readingCell = atom<Reading>('awaited')
/** The signed-in owner's listings with every column, disabled ones included. The editor starts from them. */
export const knownOwnListingsCell = atom((get) => Known.list(get(listingsCell), get(readingCell)))

/** Keeps the signed-in owner's own listings. */
export class OwnListingsController {
  private lastRefreshAt = Number.NEGATIVE_INFINITY
  private readonly readings = new Readings<boolean>()

  constructor(
    private readonly store: Store,
    private readonly service: HouseService,
    private readonly held: HeldHousesController,
    private readonly cache: MarkerCache,
    private readonly ended: AbortSignal,
  ) {}

  /** Calls share a request that is under way, unless they force a new one. A failure keeps what is shown. */
  async refresh({ force = false }: Refresh = {}): Promise<boolean> {
    const user = this.store.get(currentUserCell)
    if (!user?.id) return false
    if (!force && isRecent(this.lastRefreshAt)) return true
    if (force) this.readings.outdate()
    return this.readings.share(() => this.read(user.id))
  }

  private async read(userId: string): Promise<boolean> {
    const isNews = this.readings.begin()
    const houses = await attempt('[HouseController.refreshRenterHouses] Failed: ', () =>
      this.service.getHousesOf(userId),
    )
    if (this.ended.aborted) return false
    if (!isNews()) return this.readings.share(() => this.read(userId))
    if (!houses) {
      this.lastRefreshAt = Number.NEGATIVE_INFINITY
      this.store.set(readingCell, 'failed')
      return false
    }
    this.publish(houses)
    this.lastRefreshAt = Date.now()
    return true
  }

  private publish(houses: readonly House[]): void {
    const ids = this.held.hold(houses).map((house) => house.id)
    this.store.set(idsCell, ids)
    this.store.set(readingCell, 'done')
  }

  /** Deletes a listing, then reads the others again: the place that is now free may switch one of them on. */
  async deleteHouse(id: string): Promise<void> {
    try {
      await this.service.deleteHouse(id)
    } catch (error) {
      log(`[HouseController.deleteHouse] Error: ${errorText(error)}`)
      throw error
    }
    if (this.ended.aborted) return
    this.held.forget(id)
    void this.cache.forgetHouse(id)
    void this.refresh({ force: true })
  }
}

export const ownListingsControllerCell = atom(
  (get) =>
    new OwnListingsController(
      get(storeCell),
      get(houseServiceCell),
      get(heldHousesControllerCell),
      markerCache,
      get(sessionEndCell),
    ),
)
