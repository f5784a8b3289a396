import { atom, createStore } from 'jotai/vanilla'
import type { BackendClient } from './BackendClient.ts'

export type Store = ReturnType<typeof createStore>

interface Session {
  readonly store: Store
  readonly client: BackendClient
  readonly end: AbortController
}

const sessionCell = atom<Session | undefined>(undefined)
const currentSessionCell = atom((get) => {
  const session = get(sessionCell)
  if (!session) throw new Error('This store holds no session')
  return session
})

/** The store itself, for controllers, which read and write cells at any time. */
export const storeCell = atom((get) => get(currentSessionCell).store)
export const clientCell = atom((get) => get(currentSessionCell).client)
/** Aborted when the session ends. Timers and subscriptions stop then, and late answers are dropped. */
export const sessionEndCell = atom((get) => get(currentSessionCell).end.signal)

let current: Session | undefined
const watchers = new Set<() => void>()

/** Opens a fresh store on the client. Everything that belongs to one signed-in user lives in it. */
export function openSession(client: BackendClient): Store {
  const store = createStore()
  current = { store, client, end: new AbortController() }
  store.set(sessionCell, current)
  for (const watcher of watchers) watcher()
  return store
}

/**
 * Call at sign-out and account deletion: ends the session and opens a fresh one. Requests of the old session that are
 * still under way change nothing any more.
 */
export function clearSession(): void {
  const ended = current
  if (!ended) return
  ended.end.abort()
  forgetUserOnDevice()
  openSession(ended.client)
}

const forgetters = new Set<() => void>()

/**
 * Registers how to delete something that the device keeps of the signed-in user. It is called whenever the session
 * ends, also when it ends by itself. Unfinished forms that the user would miss belong into `keptForms`.
 */
export function forgetAtSessionEnd(forget: () => void): void {
  forgetters.add(forget)
}

export function forgetUserOnDevice(): void {
  for (const forget of forgetters) forget()
}

/** The store of the current session, and a way to hear when another one replaces it. For the root of the screens. */
export const presentSession = {
  store(): Store {
    if (!current) throw new Error('No session has been opened')
    return current.store
  },
  watch(watcher: () => void): () => void {
    watchers.add(watcher)
    return () => watchers.delete(watcher)
  },
}
