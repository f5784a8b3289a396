import { atom } from 'jotai/vanilla'
import { needNetwork } from '../backend/needNetwork.ts'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { type AuthController, authControllerCell, currentUserCell } from '../people/AuthController.ts'
import { type SupabaseUserService, userServiceCell } from '../people/SupabaseUserService.ts'
import { attempt } from '../tools/attempt.ts'
import { isUuid } from '../tools/isUuid.ts'
import {
  type HeldHousesController,
  heldHousesCell,
  heldHousesControllerCell,
  nothingNew,
} from './HeldHousesController.ts'
import type { House } from './House.ts'
import { type MarkerCache, markerCache } from './MarkerCache.ts'

/** A tap on the heart of a house that the backend has not answered yet. */
interface Wish {
  readonly isSaved: boolean
}
const wishesCell = atom<ReadonlyMap<string, Wish>>(new Map())

/** The houses saved in the user's account, with the hearts that were tapped since. */
export const savedHouseIdsCell = atom((get): ReadonlySet<string> => {
  const ids = new Set(get(currentUserCell)?.savedHouses)
  for (const [id, { isSaved }] of get(wishesCell)) {
    if (isSaved) ids.add(id)
    else ids.delete(id)
  }
  return ids
})

/** The saved houses that the app has read. */
export const savedHousesCell = atom((get) => {
  const held = get(heldHousesCell)
  return [...get(savedHouseIdsCell)].flatMap((id) => held.get(id) ?? [])
})

/** Keeps the houses that the user has saved. */
export class SavedHousesController {
  private lastSave: Promise<unknown> = Promise.resolve()

  constructor(
    private readonly store: Store,
    private readonly users: SupabaseUserService,
    private readonly auth: AuthController,
    private readonly houses: HeldHousesController,
    private readonly cache: MarkerCache,
    private readonly ended: AbortSignal,
  ) {}

  has(houseId: string): boolean {
    return this.store.get(savedHouseIdsCell).has(houseId)
  }

  /**
   * Saves a house, or removes it from the saved ones. The heart changes at once, and back when the backend refuses.
   * Returns whether the change was stored. Without a signed-in user it lasts until the app closes.
   */
  async toggleSavedHouse(houseId: string, userId: string | undefined): Promise<boolean> {
    const wish: Wish = { isSaved: !this.has(houseId) }
    this.store.set(wishesCell, (wishes) => new Map(wishes).set(houseId, wish))
    if (!userId) return true

    const save = this.lastSave.then(() =>
      attempt('[HouseController.toggleSavedHouse] error: ', async () => {
        needNetwork()
        return this.users.updateSavedHouses(userId, houseId, wish.isSaved)
      }),
    )
    this.lastSave = save
    const user = await save
    if (this.ended.aborted) return false
    if (user) this.auth.syncUser(user)
    // Removes only this tap: a later one on the same heart still waits for its own answer.
    this.store.set(wishesCell, (wishes) => new Map([...wishes].filter(([, other]) => other !== wish)))
    if (user) void this.keepChange(houseId)
    return !!user
  }

  /**
   * Reads a saved house whole, since lists lack the owner's phone number and the description, and keeps it on the
   * device: users need both without a network too.
   */
  private async keepChange(houseId: string): Promise<void> {
    if (this.has(houseId) && isUuid(houseId)) await this.houses.loadHousesById([houseId])
    if (!this.ended.aborted) this.keepOnDevice(this.cache.readSavedHouses())
  }

  /**
   * Reads the saved houses. Until they arrive, those of the last visit are shown. Returns whether the backend answered.
   */
  async loadSavedHouses(): Promise<boolean> {
    this.houses.hold(this.cache.readSavedHouses() ?? [], nothingNew)
    const ids = [...this.store.get(savedHouseIdsCell)].filter(isUuid)
    const isRead = !ids.length || (await this.houses.loadHousesById(ids))
    if (!this.ended.aborted) this.keepOnDevice()
    return isRead
  }

  /** Keeps the saved houses for a visit without a network. `others` are kept too, unless a newer record is held. */
  private keepOnDevice(others: readonly House[] = []): void {
    const known = new Map([...others, ...this.store.get(savedHousesCell)].map((house) => [house.id, house]))
    void this.cache.cacheSavedHouses([...known.values()].filter((house) => this.has(house.id)))
  }
}

export const savedHousesControllerCell = atom(
  (get) =>
    new SavedHousesController(
      get(storeCell),
      get(userServiceCell),
      get(authControllerCell),
      get(heldHousesControllerCell),
      markerCache,
      get(sessionEndCell),
    ),
)
