import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import { attempt } from '../tools/attempt.ts'
import { isUuid } from '../tools/isUuid.ts'
import { type Store, sessionEndCell, storeCell } from './session.ts'

const pause = 10_000

/**
 * Records by their ids, for screens that name one which no list of the app holds. Each is read once, when it is first
 * asked for, and is none until then; ids asked for in one moment share a request. After a failure those that are still
 * on show are asked for again. Setting such a cell reads its record anew.
 */
export function lookUpFamily<T extends { readonly id: string }>(
  failure: string,
  read: (store: Store, ids: readonly string[]) => Promise<readonly T[]>,
) {
  const foundCell = atom<ReadonlyMap<string, T>>(new Map())

  const askCell = atom((get) => {
    const store = get(storeCell)
    const ended = get(sessionEndCell)
    const asked = new Set<string>()
    let next: string[] = []

    const publish = (records: readonly T[]) => {
      if (ended.aborted) return
      store.set(foundCell, (found) => new Map([...found, ...records.map((record) => [record.id, record] as const)]))
    }
    const readNext = async () => {
      const ids = next
      next = []
      const records = await attempt(failure, () => read(store, ids))
      if (records) return publish(records)
      for (const id of ids) asked.delete(id)
      setTimeout(() => publish([]), pause)
    }
    return (id: string, again = false) => {
      if (!isUuid(id) || (asked.has(id) && !again)) return
      asked.add(id)
      next.push(id)
      if (next.length === 1) setTimeout(readNext)
    }
  })

  return atomFamily((id: string) =>
    atom(
      (get) => {
        const record = get(foundCell).get(id)
        if (!record) get(askCell)(id)
        return record
      },
      (get) => get(askCell)(id, true),
    ),
  )
}
