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
/** Aborted when the session ends: timers, subscriptions and late answers stop by it. */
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
 * Ends the session at sign-out and account deletion, and opens a fresh one. What the old one still has under way
 * reaches nobody any more: its store is not shown, and its end signal is given.
 */
export function clearSession(): void {
  const ended = current
  if (!ended) return
  ended.end.abort()
  forgetUserOnDevice()
  openSession(ended.client)
}

const forgetters = new Set<() => void>()

/** What the device keeps of the signed-in user names here how it is forgotten. */
export function forgetAtSessionEnd(forget: () => void): void {
  forgetters.add(forget)
}

export function forgetUserOnDevice(): void {
  for (const forget of forgetters) forget()
}

/** The store of the present session, and when another one takes its place: for the root of the screens. */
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
