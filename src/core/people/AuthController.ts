import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { tryTwice } from '../backend/tryTwice.ts'
import { preferences } from '../device/preferences.ts'
import { type ConfigController, configControllerCell, freeModeCell } from '../settings/ConfigController.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import type { AppUser } from './AppUser.ts'
import { keptUser } from './keptUser.ts'
import { type SupabaseUserService, userServiceCell } from './SupabaseUserService.ts'
import type { UserMode } from './UserRole.ts'

export interface SessionState {
  readonly user: AppUser | null
  readonly themeName: string
  readonly mode: UserMode
  /** The accounts that this user may see: for an admin the newest ones, for everybody else only their own. */
  readonly users: readonly AppUser[]
}

const themeKey = 'nuvra_theme_name'

export const SessionState = {
  /** Replaces the user's record wherever the state holds it. */
  withUpdatedUser(state: SessionState, user: AppUser): SessionState {
    return {
      ...state,
      user: state.user?.id === user.id ? user : state.user,
      users: state.users.map((known) => (known.id === user.id ? user : known)),
    }
  },
}

/** The stored theme is read before the first frame, so that no page appears in another theme first. */
const stateCell = atom<SessionState | undefined>(undefined)
export const sessionStateCell = atom(
  (get): SessionState =>
    get(stateCell) ?? { user: null, themeName: preferences.get(themeKey) ?? 'light', mode: 'client', users: [] },
)

export const currentUserCell = atom((get) => get(sessionStateCell).user)
/** Empty while nobody is signed in. It stays the same when the user's record changes. */
export const currentUserIdCell = atom((get) => get(currentUserCell)?.id ?? '')
export const currentModeCell = atom((get) => get(sessionStateCell).mode)
export const allUsersCell = atom((get) => get(sessionStateCell).users)
export const themeNameCell = atom((get) => get(sessionStateCell).themeName)

/** Keeps who is signed in, the mode in which the user works, and the theme. */
export class AuthController {
  /** The latest version of each record. A list that was asked for earlier must not bring back an older one. */
  private readonly changes = new Map<string, { readonly reading: number; readonly user: AppUser }>()
  private readings = 0
  /** A new name that the database has not taken yet. It shows in each record that is read meanwhile. */
  private newName: Partial<AppUser> = {}

  constructor(
    private readonly store: Store,
    private readonly users: SupabaseUserService,
    private readonly settings: ConfigController,
    private readonly ended: AbortSignal,
  ) {}

  get state(): SessionState {
    return this.store.get(sessionStateCell)
  }

  private change(changed: Partial<SessionState>): void {
    if (this.ended.aborted) return
    const user = changed.user && { ...changed.user, ...this.newName }
    this.store.set(stateCell, { ...this.state, ...changed, ...(user && { user }) })
    if (user) keptUser.write(user)
  }

  setRole(mode: UserMode): void {
    this.change({ mode })
  }

  setTheme(themeName: string): void {
    this.change({ themeName })
    if (!preferences.set(themeKey, themeName)) log('[AuthController] Failed to persist theme: no storage')
  }

  /** Shows the user at once, then reads the newest accounts, which include a fuller record of the user. */
  async loadUserData(user: AppUser): Promise<void> {
    this.change({ user })
    await this.readUsers('[AuthController._loadUserData] getAllUsers failed: ')
  }

  /** Reads the newest accounts again, the user's own among them. Returns whether there was an answer. */
  refreshAllUsers(): Promise<boolean> {
    return this.readUsers('[AuthController.refreshAllUsers] Error: ')
  }

  private async readUsers(failure: string): Promise<boolean> {
    const reading = ++this.readings
    const read = await this.readAccounts(() => attempt(failure, () => this.users.getAllUsers()))
    if (!read) return false
    const users = read.map((user) => this.newest(user, reading))
    const { user } = this.state
    this.change({ user: users.find((known) => known.id === user?.id) ?? user, users })
    return true
  }

  /**
   * When free mode ends, the backend adds the pause to the end of each plan. A device that still believes in free mode
   * would add it once more. So while everything is free the settings are read after the accounts, and when free mode
   * turns out to be over, the accounts are read again.
   */
  private async readAccounts<T>(read: () => Promise<T | undefined>): Promise<T | undefined> {
    const accounts = await read()
    if (!accounts || !this.store.get(freeModeCell)) return accounts
    if (!(await this.settings.reload())) return undefined
    return this.store.get(freeModeCell) ? accounts : read()
  }

  /** The record that this request has brought, unless a later one is known. */
  private newest(user: AppUser, reading: number): AppUser {
    const known = this.changes.get(user.id)
    if (known && known.reading > reading) return known.user
    this.changes.set(user.id, { reading, user })
    return user
  }

  /** Call with a record that the database has already changed, to show it in the app. */
  syncUser(user: AppUser): void {
    this.change(SessionState.withUpdatedUser(this.state, this.newest(user, ++this.readings)))
  }

  /** Shows the new name at once. If the backend doesn't take it, the old one comes back and the error is raised. */
  async updateProfile(changedAt: Date, name: string): Promise<void> {
    const { user } = this.state
    if (!user) return
    this.newName = { name, lastNameChangeAt: changedAt }
    this.change({ user })
    try {
      // A name holds for a week: after a lost answer another one would be refused.
      const stored = await tryTwice(() => this.users.updateName(user.id, name, changedAt))
      this.newName = {}
      this.syncUser(stored)
    } catch (error) {
      log(`[AuthController.updateProfile] failed: ${errorText(error)}`)
      this.newName = {}
      // Not as the latest record: what is being read now may say why the name was refused, such as a ban.
      this.change({ user: this.changes.get(user.id)?.user ?? user })
      void this.reloadUser(user.id)
      throw error
    }
  }

  async updateProfilePhoto(photoUrl: string): Promise<void> {
    const { user } = this.state
    if (user) this.syncUser(await this.users.updateProfilePhoto(user.id, photoUrl))
  }

  /** Shows a confirmed arrival at once; the database counts it by itself. */
  incrementLocalQrConfirmations(): void {
    const { user } = this.state
    if (user) this.syncUser({ ...user, qrConfirmations: user.qrConfirmations + 1 })
  }

  /** Reads a user again. Call when the database may have changed the record, such as after a purchase. */
  async reloadUser(id: string): Promise<AppUser | undefined> {
    const reading = ++this.readings
    const read = await this.readAccounts(() =>
      attempt('[AuthController.reloadUser] failed: ', () => this.users.getUserById(id)),
    )
    const user = read && this.newest(read, reading)
    if (user) this.change(SessionState.withUpdatedUser(this.state, user))
    return user
  }
}

export const authControllerCell = atom(
  (get) => new AuthController(get(storeCell), get(userServiceCell), get(configControllerCell), get(sessionEndCell)),
)
