import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import type { AppUser } from '../people/AppUser.ts'
import { allUsersCell } from '../people/AuthController.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { Readings } from '../tools/Readings.ts'
import {
  type AdminUsersService,
  adminUsersServiceCell,
  type UserFilter,
  type UserStats,
  userPage,
} from './AdminUsersService.ts'

interface UserList {
  readonly users: readonly AppUser[]
  readonly isLoading: boolean
  readonly hasMore: boolean
  /** The last page did not come. */
  readonly hasFailed: boolean
  /** What the list was last asked for. */
  readonly filter: UserFilter
}

export const everybody: UserFilter = { query: '', role: 'all', plan: 'all' }

const listCell = atom<UserList>({
  users: [],
  isLoading: false,
  hasMore: true,
  hasFailed: false,
  filter: everybody,
})
/** The users that an admin looks through. */
export const userListCell = atom((get) => get(listCell))

const statsCell = atom<ReadonlyMap<string, UserStats>>(new Map())
/** What is known of the users in the list, by their ids. */
export const userStatsCell = atom((get) => get(statsCell))

/** Reads the users for an admin, page after page. */
export class UserListController {
  private readonly readings = new Readings()
  private page = 0

  constructor(
    private readonly store: Store,
    private readonly service: AdminUsersService,
    private readonly ended: AbortSignal,
  ) {}

  private change(changed: Partial<UserList>): void {
    if (!this.ended.aborted) this.store.set(listCell, (list) => ({ ...list, ...changed }))
  }

  /** Begins anew, and drops what is still on its way for an older wish. */
  async reset(filter = this.store.get(listCell).filter): Promise<void> {
    this.readings.outdate()
    this.page = 0
    this.change({ users: [], hasMore: true, filter })
    await this.load()
  }

  /** Appends the next page of the same list. */
  async loadMore(): Promise<void> {
    const { isLoading, hasMore } = this.store.get(listCell)
    if (!isLoading && hasMore) await this.load()
  }

  private async load(): Promise<void> {
    const isNews = this.readings.begin()
    const { filter } = this.store.get(listCell)
    const { page } = this
    this.change({ isLoading: true, hasFailed: false })
    try {
      const read = await this.service.searchUsers(filter, page)
      if (!isNews()) return
      // Each new account moves the pages by one.
      const { users } = this.store.get(listCell)
      const known = new Set(users.map(({ id }) => id))
      const added = read.filter(({ id }) => !known.has(id))
      this.page = page + 1
      this.change({ users: [...users, ...added], hasMore: read.length === userPage, isLoading: false })
      void this.loadStats(added.map(({ id }) => id))
    } catch (error) {
      log(`AdminUsers: RPC search failed, falling back to allUsersProvider: ${errorText(error)}`)
      if (!isNews()) return
      // The newest accounts are no hits of a search.
      const isWhole = !filter.query && filter.role === 'all' && filter.plan === 'all'
      const fallback = page === 0 && isWhole ? { users: this.store.get(allUsersCell) } : {}
      this.change({ ...fallback, hasMore: false, isLoading: false, hasFailed: true })
    }
  }

  private async loadStats(ids: readonly string[]): Promise<void> {
    const known = this.store.get(statsCell)
    const missing = ids.filter((id) => !known.has(id))
    if (!missing.length) return
    const stats = await attempt('Stats load error: ', () => this.service.getUserStats(missing))
    if (stats && !this.ended.aborted) this.store.set(statsCell, (before) => new Map([...before, ...stats]))
  }

  /** Shows a changed account at once. */
  show(user: AppUser): void {
    const { users } = this.store.get(listCell)
    this.change({ users: users.map((known) => (known.id === user.id ? user : known)) })
  }
}

export const userListControllerCell = atom(
  (get) => new UserListController(get(storeCell), get(adminUsersServiceCell), get(sessionEndCell)),
)
