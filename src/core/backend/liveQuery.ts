import { attempt } from '../tools/attempt.ts'
import { Readings } from '../tools/Readings.ts'
import type { BackendClient } from './BackendClient.ts'
import { Known, type KnownChange } from './Known.ts'

interface LiveQuery<T> {
  client: BackendClient
  table: string
  /** Which changes matter, as "user_id=eq.…". Deletes pass every filter: they carry only the key. */
  filter?: string
  read: () => Promise<T>
  /** Takes each change of what is known, such as `(change) => store.set(cell, change)`. */
  publish: (change: KnownChange<T>) => void
  /** The end of the session ends the list too. */
  ended: AbortSignal
}

/** Several changes in a row are answered by one reading. */
const pause = 200

/**
 * A list that follows its table: it is read at once, again whenever the channel has (re)connected, since changes in
 * between are lost, and after every change. A failed reading keeps what was published.
 */
export function liveQuery<T>({ client, table, filter, read, publish, ended }: LiveQuery<T>): {
  /** Reads it now, whatever the channel says. */
  refresh: () => Promise<void>
  stop: () => void
} {
  let stopped = false
  const readings = new Readings()
  let timer: ReturnType<typeof setTimeout> | undefined

  const refresh = async () => {
    const isNews = readings.begin()
    const value = await attempt(`[liveQuery] ${table} was not read: `, read)
    if (!stopped && isNews()) publish((known) => Known.after(known, value))
  }
  const refreshSoon = () => {
    clearTimeout(timer)
    timer = setTimeout(refresh, pause)
  }

  const channel = client
    .channel(`live-${table}-${crypto.randomUUID()}`)
    .on('postgres_changes', { event: '*', schema: 'public', table, filter }, refreshSoon)
    .subscribe((status) => {
      if (status === 'SUBSCRIBED') refreshSoon()
    })
  void refresh()

  const stop = () => {
    if (stopped) return
    stopped = true
    clearTimeout(timer)
    ended.removeEventListener('abort', stop)
    void client.removeChannel(channel)
  }
  ended.addEventListener('abort', stop)
  return { refresh, stop }
}
