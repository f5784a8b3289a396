import type { BackendClient } from './BackendClient.ts'
import type { Row } from './row.ts'

interface TableWatch {
  client: BackendClient
  table: string
  /** Which changes matter, as "user_id=eq.…"; of several filters any. Deletes pass every filter: they carry only the key. */
  filter?: string | readonly string[]
  /** Which of the deletes matter, those of other users' rows among them. Without it all do. */
  isKnown?: (key: Row) => boolean
  /** Hears of each change at once. Of a row that is gone only the key is known. */
  onChange?: (row: Row) => void
  /** The channel stands, at first or again: what changed before was not told. */
  onConnected?: () => void
  /** Reads what has changed: after a moment, so that several changes in a row are answered by one reading. */
  catchUp: () => void
  /** The end of the session ends the watch too. */
  ended: AbortSignal
}

const pause = 200

/** Calls `catchUp` after each change of a table, until the caller stops it or the session ends. */
export function watchTable(watch: TableWatch) {
  const { client, table, filter, isKnown = () => true, onChange, onConnected, catchUp, ended } = watch
  let isStopped = false
  let timer: ReturnType<typeof setTimeout> | undefined
  const catchUpSoon = () => {
    clearTimeout(timer)
    timer = setTimeout(catchUp, pause)
  }

  const channel = client.channel(`live-${table}-${crypto.randomUUID()}`)
  for (const wanted of [filter].flat()) {
    channel.on('postgres_changes', { event: '*', schema: 'public', table, filter: wanted }, (change) => {
      if (change.eventType === 'DELETE' && !isKnown(change.old)) return
      onChange?.(change.eventType === 'DELETE' ? change.old : change.new)
      catchUpSoon()
    })
  }
  channel.subscribe((status) => {
    if (status !== 'SUBSCRIBED') return
    onConnected?.()
    catchUpSoon()
  })

  const stop = () => {
    if (isStopped) return
    isStopped = true
    clearTimeout(timer)
    ended.removeEventListener('abort', stop)
    void client.removeChannel(channel)
  }
  ended.addEventListener('abort', stop)
  return { stop, isStopped: () => isStopped }
}
