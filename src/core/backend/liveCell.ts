import { type Atom, atom } from 'jotai/vanilla'
import type { Known, KnownChange } from './Known.ts'
import { liveQuery } from './liveQuery.ts'
import type { Row } from './row.ts'
import { clientCell, type Store, sessionEndCell, storeCell } from './session.ts'

export interface Following {
  /** Reads now, without waiting for a change. */
  readonly refresh: () => Promise<void>
  readonly stop: () => void
}

/** Data that is kept up to date while a screen shows it. It is read again when the cell is set or `tick` changes. */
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
  /** Called with each changed row, before the list is read again. A deleted row has only its key. */
  readonly onChange?: (store: Store, row: Row) => void
  /** The list is read again when this number changes. */
  readonly tick?: Atom<number>
}

/** A list that is read again after each change of its table, while a screen shows it. Setting the cell reads it too. */
export const liveCell = <T>({ table, filter, read, onChange, tick }: LiveList<T>) =>
  followingCell<T>(
    (store, publish) =>
      liveQuery({
        client: store.get(clientCell),
        table,
        filter: filter?.(store),
        read: () => read(store),
        onChange: (row) => onChange?.(store, row),
        publish,
        ended: store.get(sessionEndCell),
      }),
    tick,
  )
