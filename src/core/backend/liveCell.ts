import { type Atom, atom } from 'jotai/vanilla'
import type { Known, KnownChange } from './Known.ts'
import { liveQuery } from './liveQuery.ts'
import { clientCell, type Store, sessionEndCell, storeCell } from './session.ts'

export interface Following {
  /** Reads it now, whatever the channel says. */
  readonly refresh: () => Promise<void>
  readonly stop: () => void
}

/** What is followed while a screen shows it. Setting the cell reads it anew, and so does another number in `tick`. */
export function followingCell<T>(
  follow: (store: Store, publish: (change: KnownChange<T>) => void) => Following,
  tick?: Atom<number>,
) {
  const knownCell = atom<Known<T>>({ reading: 'awaited' })
  const presentCell = atom<Following | undefined>(undefined)

  const shownCell = atom(
    (get) => get(knownCell),
    (get, set) => {
      const store = get(storeCell)
      const following = follow(store, (change) => store.set(knownCell, change))
      set(presentCell, following)
      const ignoreTick = tick && store.sub(tick, () => void following.refresh())
      return () => {
        ignoreTick?.()
        following.stop()
        store.set(presentCell, undefined)
      }
    },
  )
  shownCell.onMount = (begin) => begin()

  return atom(
    (get) => get(shownCell),
    async (get): Promise<void> => get(presentCell)?.refresh(),
  )
}

interface LiveList<T> {
  readonly table: string
  /** Which changes matter, as "user_id=eq.…". Without it all do. */
  readonly filter?: (store: Store) => string
  readonly read: (store: Store) => Promise<T>
  /** Another number has it read anew. */
  readonly tick?: Atom<number>
}

/** A list that follows its table while a screen shows it. Setting the cell reads it anew. */
export const liveCell = <T>({ table, filter, read, tick }: LiveList<T>) =>
  followingCell<T>(
    (store, publish) =>
      liveQuery({
        client: store.get(clientCell),
        table,
        filter: filter?.(store),
        read: () => read(store),
        publish,
        ended: store.get(sessionEndCell),
      }),
    tick,
  )
