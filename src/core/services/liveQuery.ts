import { errorText } from '../attempt.ts'
import { log } from '../log.ts'
import type { BackendClient } from './BackendClient.ts'

interface LiveQuery<T> {
  client: BackendClient
  table: string
  /** Which changes matter, as "user_id=eq.…". Deletes pass every filter: they carry only the key. */
  filter?: string
  read: () => Promise<T>
  publish: (value: T) => void
}

/** Several changes in a row are answered by one reading. */
const pause = 200

/**
 * A list that follows its table: it is read at once, again whenever the channel has (re)connected, since changes in
 * between are lost, and after every change. A failed reading keeps what was published. Returns what ends it.
 */
export function liveQuery<T>({ client, table, filter, read, publish }: LiveQuery<T>): () => void {
  let ended = false
  let newest = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  const refresh = async () => {
    newest += 1
    const turn = newest
    try {
      const value = await read()
      if (!ended && turn === newest) publish(value)
    } catch (error) {
      log(`[liveQuery] ${table} was not read: ${errorText(error)}`)
    }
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

  return () => {
    ended = true
    clearTimeout(timer)
    void client.removeChannel(channel)
  }
}
