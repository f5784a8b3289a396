import { atom } from 'jotai/vanilla'
import type { Known } from './Known.ts'
import { liveQuery } from './liveQuery.ts'
import { clientCell, type Store, sessionEndCell, storeCell } from './session.ts'

interface LiveList<T> {
  readonly table: string
  /** Which changes matter, as "user_id=eq.…". Without it all do. */
  readonly filter?: (store: Store) => string
  readonly read: (store: Store) => Promise<T>
}

/** A list that follows its table while a screen shows it. Setting the cell reads it anew. */
export function liveCell<T>({ table, filter, read }: LiveList<T>) {
  const knownCell = atom<Known<T>>({ reading: 'awaited' })
  const refreshCell = atom<{ refresh?: () => Promise<void> }>({})

  const followCell = atom(
    (get) => get(knownCell),
    (get, set) => {
      const store = get(storeCell)
      const query = liveQuery({
        client: get(clientCell),
        table,
        filter: filter?.(store),
        read: () => read(store),
        publish: (change) => store.set(knownCell, change),
        ended: get(sessionEndCell),
      })
      set(refreshCell, { refresh: query.refresh })
      return () => {
        query.stop()
        store.set(refreshCell, {})
      }
    },
  )
  followCell.onMount = (follow) => follow()

  return atom(
    (get) => get(followCell),
    async (get): Promise<void> => get(refreshCell).refresh?.(),
  )
}
