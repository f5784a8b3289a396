import { atom } from 'jotai/vanilla'
import { needNetwork } from '../backend/needNetwork.ts'
import { type Store, sessionEndCell } from '../backend/session.ts'
import { tryTwice } from '../backend/tryTwice.ts'
import type { AppUser } from '../people/AppUser.ts'
import { allUsersCell, authControllerCell } from '../people/AuthController.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { Readings } from '../tools/Readings.ts'
import { adminUsersServiceCell, type UserFilter, type UserStats, userPage } from './AdminUsersService.ts'

interface UserList {
  /** In the order in which the backend lists them. */
  readonly ids: readonly string[]
  readonly isLoading: boolean
  readonly hasMore: boolean
  /** The last request failed. */
  readonly hasFailed: boolean
  /** The filter of the last request. */
  readonly filter: UserFilter
}

export const everybody: UserFilter = { query: '', role: 'all', plan: 'all' }

/** All accounts that the lists have read, by id. A changed one shows in each list at once. */
export const accountsCell = atom<ReadonlyMap<string, AppUser>>(new Map())

/** Counts the changes of accounts. The lists on show are read again when it grows. */
const changesCell = atom(0)

const statsCell = atom<ReadonlyMap<string, UserStats>>(new Map())
/** The numbers of houses and bookings of the users in the lists, by the users' ids. */
export const userStatsCell = atom((get) => get(statsCell))

/** Shows a changed account in every list, before the lists are read again. */
export function showAccount(store: Store, user: AppUser): void {
  store.set(accountsCell, (accounts) => new Map(accounts).set(user.id, user))
}

/** Call after an admin has changed an account. */
export const readUserListsAgain = (store: Store): void => store.set(changesCell, (changes) => changes + 1)

/** Reads an account again, and shows it in every list. An answer from before an admin's change is dropped. */
export async function readAccount(store: Store, id: string): Promise<void> {
  const changes = store.get(changesCell)
  const user = await store.get(authControllerCell).reloadUser(id)
  if (user && store.get(changesCell) === changes) showAccount(store, user)
}

/** The list of one page of the administration, read page after page. Each such page has a search of its own. */
export class UserListController {
  private readonly ownCell = atom<UserList>({
    ids: [],
    isLoading: false,
    hasMore: true,
    hasFailed: false,
    filter: everybody,
  })
  readonly listCell = atom((get) => {
    const { ids, ...list } = get(this.ownCell)
    const accounts = get(accountsCell)
    return { ...list, users: ids.flatMap((id) => accounts.get(id) ?? []) }
  })
  private readonly readings = new Readings()
  /** How many pages have been read. */
  private pages = 0
  /** The pages that the last request asked for, if it failed. */
  private missing: [first: number, end: number] | undefined
  private readonly ended: AbortSignal

  constructor(private readonly store: Store) {
    this.ended = store.get(sessionEndCell)
  }

  /** Reads the list again after each change of an account, until the result is called. */
  follow(): () => void {
    return this.store.sub(changesCell, () => void this.refresh())
  }

  /** Empties the list and reads it for another filter. */
  async reset(filter: UserFilter): Promise<void> {
    this.readings.outdate()
    this.pages = 0
    this.change({ ids: [], hasMore: true, filter })
    await this.read(0, 1)
  }

  /** Reads all shown pages again. The list stays until the answer comes, so the admin keeps the scroll position. */
  async refresh(): Promise<void> {
    this.readings.outdate()
    await this.read(0, Math.max(this.pages, 1))
  }

  /** Appends the next page. After a failure it does nothing: the user decides when to `retry`. */
  async loadMore(): Promise<void> {
    const { hasMore, hasFailed } = this.store.get(this.ownCell)
    if (hasMore && !hasFailed) await this.retry()
  }

  /** Reads the pages that failed, else the next page. While the list is being read it does nothing. */
  async retry(): Promise<void> {
    const { isLoading } = this.store.get(this.ownCell)
    if (!isLoading) await this.read(...(this.missing ?? [this.pages, this.pages + 1]))
  }

  private change(changed: Partial<UserList>): void {
    if (!this.ended.aborted) this.store.set(this.ownCell, (list) => ({ ...list, ...changed }))
  }

  private async read(first: number, end: number): Promise<void> {
    const isNews = this.readings.begin()
    const { filter } = this.store.get(this.ownCell)
    const service = this.store.get(adminUsersServiceCell)
    this.missing = undefined
    this.change({ isLoading: true, hasFailed: false })
    try {
      needNetwork()
      const numbers = Array.from({ length: end - first }, (_, index) => first + index)
      const pages = await Promise.all(numbers.map((page) => tryTwice(() => service.searchUsers(filter, page))))
      if (!isNews()) return
      this.pages = end
      const users = pages.flat()
      this.show(users, first > 0, { hasMore: pages.at(-1)?.length === userPage, isLoading: false })
      void this.loadStats(users.map(({ id }) => id))
    } catch (error) {
      log(`AdminUsers: RPC search failed, falling back to allUsersProvider: ${errorText(error)}`)
      if (!isNews()) return
      this.missing = [first, end]
      this.change({ isLoading: false, hasFailed: true })
      // Without an answer the list shows the newest accounts that the app holds. For a search they would be wrong.
      const isWhole = !filter.query && filter.role === 'all' && filter.plan === 'all'
      if (!this.pages && isWhole) this.show(this.store.get(allUsersCell), false)
    }
  }

  private show(users: readonly AppUser[], isAppended: boolean, changed: Partial<UserList> = {}): void {
    if (this.ended.aborted) return
    const read = new Map(users.map((user) => [user.id, user]))
    this.store.set(accountsCell, (accounts) => new Map([...accounts, ...read]))
    const before = isAppended ? this.store.get(this.ownCell).ids : []
    // New accounts shift the pages, so the same user may come twice.
    this.change({ ...changed, ids: [...new Set([...before, ...read.keys()])] })
  }

  private async loadStats(ids: readonly string[]): Promise<void> {
    if (!ids.length) return
    const stats = await attempt('Stats load error: ', () => this.store.get(adminUsersServiceCell).getUserStats(ids))
    if (stats && !this.ended.aborted) this.store.set(statsCell, (before) => new Map([...before, ...stats]))
  }
}
