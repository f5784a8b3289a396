import { attempt } from '../tools/attempt.ts'
import { Readings } from '../tools/Readings.ts'
import { Known, type KnownChange } from './Known.ts'
import { needNetwork } from './needNetwork.ts'
import { type TableWatch, watchTable } from './watchTable.ts'

interface LiveQuery<T> extends Omit<TableWatch, 'onConnected' | 'catchUp'> {
  read: () => Promise<T>
  /** Takes each change of what is known, such as `(change) => store.set(cell, change)`. */
  publish: (change: KnownChange<T>) => void
}

/**
 * A list that follows its table. It is read at once, after every change, and whenever the channel has (re)connected,
 * since changes in between are lost. A failed request keeps what was published.
 */
export function liveQuery<T>({ read, publish, ...wanted }: LiveQuery<T>): {
  /** Reads now, without waiting for a change. */
  refresh: () => Promise<void>
  stop: () => void
} {
  const readings = new Readings()
  const refresh = async () => {
    const isNews = readings.begin()
    const value = await attempt(`[liveQuery] ${wanted.table} was not read: `, () => {
      needNetwork()
      return read()
    })
    if (!watch.isStopped() && isNews()) publish((known) => Known.after(known, value))
  }
  const watch = watchTable({ ...wanted, catchUp: refresh })
  void refresh()
  return { refresh, stop: watch.stop }
}
