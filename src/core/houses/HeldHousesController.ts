import { type Atom, atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import { lookUpFamily } from '../backend/lookUpFamily.ts'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { attempt } from '../tools/attempt.ts'
import { type BusyDaysController, busyDaysControllerCell } from './BusyDaysController.ts'
import { House } from './House.ts'
import { feedColumns, type HouseService, houseServiceCell } from './HouseService.ts'
import { type MarkerCache, markerCache } from './MarkerCache.ts'

const heldCell = atom<ReadonlyMap<string, House>>(new Map())
/**
 * The fullest known record of every house that the app has read. Lists hold only ids, and take their houses from here.
 */
export const heldHousesCell = atom((get) => get(heldCell))

const deletedCell = atom<ReadonlySet<string>>(new Set<string>())
/** Listings that were deleted in this session. A request that was under way at that moment may still return them. */
export const deletedHouseIdsCell = atom((get) => get(deletedCell))

const goneCell = atom<ReadonlySet<string>>(new Set<string>())
/** Houses that were asked for and not returned: they are deleted, or no longer shown to this user. */
export const goneHouseIdsCell = atom((get) => get(goneCell))

/** The houses of a list that holds only ids. The array stays the same until one of the houses changes. */
export function heldListCell(idsCell: Atom<readonly string[]>): Atom<readonly House[]> {
  let last: readonly House[] = []
  return atom((get) => {
    const held = get(heldHousesCell)
    const houses = get(idsCell).flatMap((id) => held.get(id) ?? [])
    const isSame = houses.length === last.length && houses.every((house, place) => house === last[place])
    if (!isSame) last = houses
    return last
  })
}

const readHouseCell = lookUpFamily('[HouseController] getHousesById failed: ', async (store, ids) => {
  const houses = await store.get(houseServiceCell).getHousesById(ids)
  return store.get(heldHousesControllerCell).hold(houses)
})

/** Any house by its id. If no list has brought it, it is read by itself. */
export const houseByIdCell = atomFamily((id: string) =>
  atom((get) => get(heldHousesCell).get(id) ?? get(readHouseCell(id))),
)

/** An owner's listings, as far as the app has read them. */
export const housesOfOwnerCell = atomFamily((ownerId: string) =>
  atom((get) => [...get(heldHousesCell).values()].filter((house) => house.ownerId === ownerId)),
)

/** No columns: a house that the device kept never overwrites one in memory. */
export const nothingNew: ReadonlySet<string> = new Set()

/** Keeps one record of each house, for all lists and pages that show it. */
export class HeldHousesController {
  private kept: ReadonlyMap<string, House> | undefined

  constructor(
    private readonly store: Store,
    private readonly service: HouseService,
    private readonly cache: MarkerCache,
    private readonly busyDays: BusyDaysController,
    private readonly ended: AbortSignal,
  ) {}

  /**
   * Takes in houses that were read. With `columns`, only these replace the values of the known record. Houses in
   * `asked` that were not returned are removed.
   */
  hold(read: readonly House[], columns?: ReadonlySet<string>, asked: readonly string[] = []): House[] {
    const held = new Map(this.store.get(heldCell))
    const deleted = this.store.get(deletedCell)
    for (const id of asked) held.delete(id)
    const houses = read
      .filter((house) => !deleted.has(house.id))
      .map((house) => {
        if (!columns) return house
        const known = held.get(house.id)
        return known ? House.withColumns(known, house, columns) : this.completed(house)
      })
    for (const house of houses) held.set(house.id, house)
    if (!this.ended.aborted) {
      this.store.set(heldCell, held)
      this.noteGone(asked, held)
    }
    return houses
  }

  /** Lists bring neither phone number nor description. Of saved houses the device has kept both. */
  private completed(house: House): House {
    const saved = this.kept ? undefined : this.cache.readSavedHouses()
    if (saved) this.kept = new Map(saved.map((each) => [each.id, each]))
    const kept = this.kept?.get(house.id)
    return kept ? House.withColumns(kept, house, feedColumns) : house
  }

  private noteGone(asked: readonly string[], held: ReadonlyMap<string, House>): void {
    if (!asked.length) return
    this.store.set(goneCell, (gone) => new Set([...gone, ...asked].filter((id) => !held.has(id))))
  }

  /** Call when a listing was deleted: removes it from every list, for good. */
  forget(id: string): void {
    if (this.ended.aborted) return
    this.store.set(deletedCell, (deleted) => new Set(deleted).add(id))
    this.hold([], undefined, [id])
  }

  /** Reads one house with all columns. Returns whether it exists; `undefined` when there was no answer. */
  async refreshHouse(id: string): Promise<boolean | undefined> {
    const houses = await attempt('[HouseController] refreshHouse failed: ', () => this.service.getHousesById([id]))
    if (!houses || this.ended.aborted) return undefined
    return this.hold(houses, undefined, [id]).length > 0
  }

  /** Reads houses by their ids, and removes those that are gone. Returns false when there was no answer. */
  async loadHousesById(ids: readonly string[]): Promise<boolean> {
    const houses = await attempt('[HouseController.loadHousesById] Failed: ', () => this.service.getHousesById(ids))
    if (houses) this.hold(houses, undefined, ids)
    return !!houses
  }

  /** Reads another owner's listings, for that owner's public page. */
  async loadHousesOf(ownerId: string): Promise<boolean> {
    void this.busyDays.refreshToday()
    const houses = await attempt('[HouseController.loadHousesOf] Failed: ', () => this.service.getHousesOf(ownerId))
    if (!houses || this.ended.aborted) return false
    const known = this.store.get(housesOfOwnerCell(ownerId)).map((house) => house.id)
    this.hold(houses, undefined, known)
    return true
  }

  /** Counts a view: on this phone at once, then on the backend. */
  async incrementViews(id: string): Promise<void> {
    const house = this.store.get(heldCell).get(id)
    if (house) this.hold([{ ...house, views: house.views + 1 }])
    await this.service.incrementViews(id)
  }
}

export const heldHousesControllerCell = atom(
  (get) =>
    new HeldHousesController(
      get(storeCell),
      get(houseServiceCell),
      markerCache,
      get(busyDaysControllerCell),
      get(sessionEndCell),
    ),
)
