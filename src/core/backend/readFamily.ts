import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import { attempt } from '../tools/attempt.ts'
import { Readings } from '../tools/Readings.ts'
import { Known } from './Known.ts'
import { needNetwork } from './needNetwork.ts'
import { type Store, sessionEndCell, storeCell } from './session.ts'

interface ReadAgain {
  /** With `true` a request that is already under way is enough: for screens that only want to be up to date. */
  readonly share?: boolean
}

/**
 * Data that is only read and shown, by a key such as an id. It is read when the first screen shows its cell, when the
 * cell is set, and when the network returns after a failure. A page that opens above another one with the same data has
 * to set the cell itself.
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
          const value = await attempt(failure, () => {
            needNetwork()
            return read(store, key)
          })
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
