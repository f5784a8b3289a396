import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import { attempt } from '../tools/attempt.ts'
import { clockCell } from '../tools/clockCell.ts'
import { isUuid } from '../tools/isUuid.ts'
import { type Store, sessionEndCell, storeCell } from './session.ts'

const pauseAfterFailure = 10_000
/** A record on show that is older than this is read again. */
const freshFor = 5 * 60_000
const periodCell = clockCell(() => Math.floor(Date.now() / freshFor))

/**
 * Records by id, for screens that need one which no list of the app holds. A record is `undefined` until it has been
 * read; ids that are asked for at the same moment share a request. While a screen shows a record, it is read again
 * every few minutes, and soon after a failure; the old value stays meanwhile. Setting the cell reads its record at
 * once.
 */
export function lookUpFamily<T extends { readonly id: string }>(
  failure: string,
  read: (store: Store, ids: readonly string[]) => Promise<readonly T[]>,
) {
  const foundCell = atom<ReadonlyMap<string, T>>(new Map())

  const askCell = atom((get) => {
    const store = get(storeCell)
    const ended = get(sessionEndCell)
    /** When each id was last asked for. */
    const asked = new Map<string, number>()
    let next: string[] = []

    /** An id that was asked for, but has no record in the answer, is gone. */
    const publish = (ids: readonly string[], records: readonly T[]) => {
      if (ended.aborted) return
      store.set(foundCell, (found) => {
        const known = new Map(found)
        for (const id of ids) known.delete(id)
        for (const record of records) known.set(record.id, record)
        return known
      })
    }
    const readNext = async () => {
      const ids = next
      next = []
      const records = await attempt(failure, () => read(store, ids))
      if (records) return publish(ids, records)
      for (const id of ids) asked.delete(id)
      setTimeout(() => publish([], []), pauseAfterFailure)
    }
    return (id: string, again = false) => {
      const isFresh = Date.now() - (asked.get(id) ?? 0) < freshFor
      if (!isUuid(id) || (isFresh && !again)) return
      asked.set(id, Date.now())
      next.push(id)
      if (next.length === 1) setTimeout(readNext)
    }
  })

  return atomFamily((id: string) =>
    atom(
      (get) => {
        get(periodCell)
        get(askCell)(id)
        return get(foundCell).get(id)
      },
      (get) => get(askCell)(id, true),
    ),
  )
}
