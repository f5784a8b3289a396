import type { Atom } from 'jotai/vanilla'
import { attempt } from '../tools/attempt.ts'
import type { BackendClient } from './BackendClient.ts'
import { Known, type KnownChange } from './Known.ts'
import { type Following, followingCell } from './liveCell.ts'
import { needNetwork } from './needNetwork.ts'
import { readRowsById } from './readRowsById.ts'
import { type Row, text } from './row.ts'
import { clientCell, sessionEndCell } from './session.ts'
import { watchTable } from './watchTable.ts'

interface LiveRows<T> {
  readonly table: string
  readonly fromRow: (row: Row) => T
  /** Which of two comes first, as in `sort`. */
  readonly order: (one: T, other: T) => number
  /** The whole list is read again when this number changes. */
  readonly tick?: Atom<number>
}

/**
 * A list that follows its table while a screen shows it, for long tables: it is read whole at the start and after each
 * reconnection, and in between only the rows that changed. Setting the cell reads it whole.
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
  /** True if the whole table has to be read next, and not only the changed rows. */
  let isOutdated = true
  const changed = new Set<string>()
  let reading: Promise<void> | undefined

  // One request after the other, so that an old answer never replaces a newer one.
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

/** The backend returns at most so many rows, and doesn't say that there are more. */
const pageSize = 1000

/** Each page starts after the last id, not at a row number: then no row is missed when others come or go meanwhile. */
async function readTable(client: BackendClient, table: string): Promise<Row[]> {
  const rows: Row[] = []
  for (;;) {
    needNetwork()
    const page = client.from(table).select('*').order('id').limit(pageSize)
    const last = rows.at(-1)
    const { data, error } = await (last ? page.gt('id', last.id) : page)
    if (error) throw error
    rows.push(...data)
    if (data.length < pageSize) return rows
  }
}
