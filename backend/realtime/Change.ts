import type { Caller } from '../Database.ts'
import type { PublishedTable } from './publishedTables.ts'

type Row = Record<string, unknown>

/** What the trigger captured. */
export interface Change {
  id: number
  table_id: number
  type: 'INSERT' | 'UPDATE' | 'DELETE'
  record: Row | null
  old_record: Row | null
  happened_at: string
}

/** A change as a client with this role gets it: the columns that he may read, and of the old row only the key. */
export function publicChange(change: Change, table: PublishedTable, role: Caller['role']) {
  const columns = table.columns.filter(({ readers }) => readers.includes(role))
  const keys = columns.filter(({ isKey }) => isKey)
  const pick = (row: Row, names: { name: string }[]) => Object.fromEntries(names.map(({ name }) => [name, row[name]]))
  return {
    schema: table.schema,
    table: table.name,
    type: change.type,
    commit_timestamp: change.happened_at,
    errors: null,
    columns: columns.map(({ name, type }) => ({ name, type })),
    ...(change.record && { record: pick(change.record, columns) }),
    ...(change.old_record && { old_record: pick(change.old_record, keys) }),
  }
}

export type PublicChange = ReturnType<typeof publicChange>
