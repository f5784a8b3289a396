import type { BackendClient } from './BackendClient.ts'
import { needNetwork } from './needNetwork.ts'
import type { Row } from './row.ts'

/** The ids are part of the address, which servers refuse when it grows too long. */
const idsPerRequest = 100

/** The rows with these ids, however many. Rows that are gone, or that the user may not see, are missing. */
export async function readRowsById(client: BackendClient, table: string, ids: readonly string[]): Promise<Row[]> {
  needNetwork()
  const { data, error } = await client.from(table).select('*').in('id', ids.slice(0, idsPerRequest))
  if (error) throw error
  const others = ids.slice(idsPerRequest)
  return others.length ? [...data, ...(await readRowsById(client, table, others))] : data
}
