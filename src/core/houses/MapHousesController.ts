import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { every } from '../device/every.ts'
import { attempt } from '../tools/attempt.ts'
import { Readings } from '../tools/Readings.ts'
import { type BusyDaysController, busyDaysControllerCell } from './BusyDaysController.ts'
import {
  deletedHouseIdsCell,
  goneHouseIdsCell,
  type HeldHousesController,
  heldHousesCell,
  heldHousesControllerCell,
} from './HeldHousesController.ts'
import type { House } from './House.ts'
import { type HouseService, houseServiceCell, markerColumns } from './HouseService.ts'
import { type MarkerCache, markerCache } from './MarkerCache.ts'
import { isRecent, pollPause, type Refresh } from './refresh.ts'

const markersCell = atom<readonly House[]>([])
/**
 * The houses on the map. A marker has only what a pin needs. If the app holds the whole house, that one is used, so
 * that a pin and the house's page never differ.
 */
export const mapHousesCell = atom((get): readonly House[] => {
  const markers = get(markersCell)
  const held = get(heldHousesCell)
  const missing = [get(deletedHouseIdsCell), get(goneHouseIdsCell)]
  const shown = markers
    .filter(({ id }) => !missing.some((ids) => ids.has(id)))
    .map((marker) => held.get(marker.id) ?? marker)
    .filter((house) => house.showOnMap && house.isEnabled)
  const isSame = shown.length === markers.length && shown.every((house, place) => house === markers[place])
  return isSame ? markers : shown
})

const markerColumnSet: ReadonlySet<string> = new Set(markerColumns)

/** Keeps the houses on the map. A failed request keeps what is shown. */
export class MapHousesController {
  private lastLoadAt = Number.NEGATIVE_INFINITY
  private readonly readings = new Readings<boolean>()
  private endPoll: (() => void) | undefined

  constructor(
    private readonly store: Store,
    private readonly service: HouseService,
    private readonly cache: MarkerCache,
    private readonly busyDays: BusyDaysController,
    private readonly held: HeldHousesController,
    private readonly ended: AbortSignal,
  ) {}

  /** Shows what the device has kept, however old. Reads it again if it is too old. */
  restore(): void {
    if (!this.store.get(markersCell).length) this.showCached()
    if (!this.cache.isMapUsable()) void this.refresh()
    this.follow()
  }

  /** Reads the houses on the map every ten minutes from now on. */
  follow(): void {
    this.endPoll?.()
    this.endPoll = every(pollPause, () => void (this.cache.isMapFresh() || this.refresh()), this.ended)
  }

  async refresh({ force = false }: Refresh = {}): Promise<boolean> {
    if (!force) {
      if (this.cache.isMapUsable() && (this.store.get(markersCell).length || this.showCached())) {
        if (this.cache.mapNeedsBackgroundRefresh()) void this.load('_backgroundRefreshMapHouses')
        return true
      }
      if (isRecent(this.lastLoadAt)) return true
    }
    if (force) this.readings.outdate()
    return this.load('refreshMapHouses')
  }

  /** Calls share a request that is under way, unless `refresh` was forced. */
  private load(caller: string): Promise<boolean> {
    return this.readings.share(() => this.read(caller))
  }

  private async read(caller: string): Promise<boolean> {
    const isNews = this.readings.begin()
    void this.busyDays.refreshToday()
    const markers = await attempt(`[HouseController.${caller}] Failed: `, () => this.service.getMapHouses())
    if (this.ended.aborted) return false
    if (!isNews()) return this.load(caller)
    if (!markers) return false
    this.store.set(markersCell, markers)
    // A marker alone is not held as a house: pages would take it for the whole record.
    const known = this.store.get(heldHousesCell)
    this.held.hold(
      markers.filter(({ id }) => known.has(id)),
      markerColumnSet,
    )
    this.lastLoadAt = Date.now()
    const deleted = this.store.get(deletedHouseIdsCell)
    void this.cache.cacheMapHouses(markers.filter(({ id }) => !deleted.has(id)))
    return true
  }

  private showCached(): boolean {
    const markers = this.cache.readMapHouses()
    if (!markers?.length) return false
    this.store.set(markersCell, markers)
    return true
  }
}

export const mapHousesControllerCell = atom(
  (get) =>
    new MapHousesController(
      get(storeCell),
      get(houseServiceCell),
      markerCache,
      get(busyDaysControllerCell),
      get(heldHousesControllerCell),
      get(sessionEndCell),
    ),
)
