import type { Row } from '../backend/row.ts'
import { parseBoolValue } from '../tools/values.ts'

/** A field of a record that is read from the row of settings. */
interface Field<Value> {
  readonly column: string
  readonly read: (value: unknown) => Value
}
type Fields = Readonly<Record<string, Field<unknown>>>

export const field = <Value>(column: string, read: (value: unknown) => Value): Field<Value> => ({ column, read })

export const flag = (value: unknown): boolean => parseBoolValue(value, false)

/** The record that belongs to a table of fields. */
export type RecordOf<Table extends Fields> = { readonly [Name in keyof Table]: ReturnType<Table[Name]['read']> }

/** The columns to ask for. */
export const columnsOf = (fields: Fields): string =>
  Object.values(fields)
    .map(({ column }) => column)
    .join()

export function readFields<Table extends Fields>(fields: Table, row: Row): RecordOf<Table> {
  const values = Object.entries(fields).map(([name, { column, read }]) => [name, read(row[column])])
  return Object.fromEntries(values)
}
