import { attempt } from '../tools/attempt.ts'
import { Readings } from '../tools/Readings.ts'
import type { BackendClient } from './BackendClient.ts'
import { Known, type KnownChange } from './Known.ts'
import { needNetwork } from './needNetwork.ts'
import type { Row } from './row.ts'
import { watchTable } from './watchTable.ts'

interface LiveQuery<T> {
  client: BackendClient
  table: string
  /** Which changes matter, as "user_id=eq.…". Deletes pass it where its column belongs to the replica identity. */
  filter?: string
  /** The row of `stats` that counts what the table takes in without a report for each row. */
  counter?: string
  read: () => Promise<T>
  /** Called at once with each changed row. A deleted row has only its key. */
  onChange?: (row: Row) => void
  /** Takes each change of what is known, such as `(change) => store.set(cell, change)`. */
  publish: (change: KnownChange<T>) => void
  /** The list ends when this is aborted, at the end of the session. */
  ended: AbortSignal
}

/**
 * A list that follows its table. It is read at once, after every change, and whenever the channel has (re)connected,
 * since changes in between are lost. A failed request keeps what was published.
 */
export function liveQuery<T>({ client, table, filter, counter, read, onChange, publish, ended }: LiveQuery<T>): {
  /** Reads now, without waiting for a change. */
  refresh: () => Promise<void>
  stop: () => void
} {
  const readings = new Readings()
  const refresh = async () => {
    const isNews = readings.begin()
    const value = await attempt(`[liveQuery] ${table} was not read: `, () => {
      needNetwork()
      return read()
    })
    if (!watch.isStopped() && isNews()) publish((known) => Known.after(known, value))
  }
  const watch = watchTable({ client, table, filter, counter, onChange, catchUp: refresh, ended })
  void refresh()
  return { refresh, stop: watch.stop }
}
