import type { Atom } from 'jotai/vanilla'
import { attempt } from '../tools/attempt.ts'
import type { BackendClient } from './BackendClient.ts'
import { Known, type KnownChange } from './Known.ts'
import { type Following, followingCell } from './liveCell.ts'
import { readRowsById } from './readRowsById.ts'
import { type Row, text } from './row.ts'
import { clientCell, sessionEndCell } from './session.ts'
import { watchTable } from './watchTable.ts'

interface LiveRows<T> {
  readonly table: string
  readonly fromRow: (row: Row) => T
  /** Which of two stands first, as in `sort`. */
  readonly order: (one: T, other: T) => number
  /** Another number has it read whole. */
  readonly tick?: Atom<number>
}

/**
 * A list that follows its table while a screen shows it, however long it is: it is read whole at the start and after
 * each reconnection, then only the rows that changed. Setting the cell reads it whole.
 */
export const liveRows = <T>(list: LiveRows<T>) =>
  followingCell<readonly T[]>(
    (store, publish) => followRows(list, store.get(clientCell), publish, store.get(sessionEndCell)),
    list.tick,
  )

function followRows<T>(
  { table, fromRow, order }: LiveRows<T>,
  client: BackendClient,
  publish: (change: KnownChange<readonly T[]>) => void,
  ended: AbortSignal,
): Following {
  const rows = new Map<string, T>()
  /** What is to be read next: the whole table, or the rows that have changed. */
  let isOutdated = true
  const changed = new Set<string>()
  let reading: Promise<void> | undefined

  // One reading after the other, so that none brings back what a newer one has replaced.
  const catchUp = () => {
    reading ??= readOn().finally(() => {
      reading = undefined
    })
    return reading
  }
  const readOn = async () => {
    while (!watch.isStopped() && (isOutdated || changed.size)) {
      const ids = isOutdated ? undefined : [...changed]
      isOutdated = false
      changed.clear()
      const read = await attempt(`[liveRows] ${table} was not read: `, () =>
        ids ? readRowsById(client, table, ids) : readTable(client, table),
      )
      if (watch.isStopped()) return
      if (!read) {
        isOutdated = true
        return publish((known) => Known.after(known, undefined))
      }
      for (const id of ids ?? [...rows.keys()]) rows.delete(id)
      for (const row of read) rows.set(text(row.id), fromRow(row))
      publish(() => ({ value: [...rows.values()].sort(order), reading: 'done' }))
    }
  }
  const refresh = () => {
    isOutdated = true
    return catchUp()
  }
  const watch = watchTable({
    client,
    table,
    onChange: ({ id }) => changed.add(text(id)),
    onConnected: () => {
      isOutdated = true
    },
    catchUp,
    ended,
  })
  void refresh()
  return { refresh, stop: watch.stop }
}

/** More than the backend answers at once it cuts off without a word. */
const pageSize = 1000

/** Each page begins behind the last key, so that rows which come and go meanwhile move no others out of sight. */
async function readTable(client: BackendClient, table: string): Promise<Row[]> {
  const rows: Row[] = []
  for (;;) {
    const page = client.from(table).select('*').order('id').limit(pageSize)
    const last = rows.at(-1)
    const { data, error } = await (last ? page.gt('id', last.id) : page)
    if (error) throw error
    rows.push(...data)
    if (data.length < pageSize) return rows
  }
}
