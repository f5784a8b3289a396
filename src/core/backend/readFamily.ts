import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import { attempt } from '../tools/attempt.ts'
import { Readings } from '../tools/Readings.ts'
import { Known } from './Known.ts'
import { type Store, sessionEndCell, storeCell } from './session.ts'

interface ReadAgain {
  /** A request that is under way is new enough: for screens that only want to be up to date. */
  readonly share?: boolean
}

/**
 * What is only read and shown, by a key such as an id: read when the first screen begins to show it, when its cell is
 * set, and when the network returns after a failure. A page that opens above another one with the same data has to ask
 * for it itself.
 */
export function readFamily<T>(failure: string, read: (store: Store, key: string) => Promise<T>) {
  return atomFamily((key: string) => {
    const knownCell = atom<Known<T>>({ reading: 'awaited' })
    const readings = new Readings()

    const cell = atom(
      (get) => get(knownCell),
      (get, _set, { share = false }: ReadAgain = {}): Promise<void> => {
        const store = get(storeCell)
        const ended = get(sessionEndCell)
        if (!share) readings.outdate()
        return readings.share(async () => {
          const isNews = readings.begin()
          if (store.get(knownCell).reading === 'failed')
            store.set(knownCell, (known) => ({ ...known, reading: 'awaited' }))
          const value = await attempt(failure, () => read(store, key))
          if (!ended.aborted && isNews()) store.set(knownCell, (known) => Known.after(known, value))
        })
      },
    )
    cell.onMount = (readNow) => {
      const again = () => void readNow()
      again()
      globalThis.window?.addEventListener('online', again)
      return () => globalThis.window?.removeEventListener('online', again)
    }
    return cell
  })
}
