import { needNetwork } from './needNetwork.ts'
import type { Row } from './row.ts'

interface Page {
  data: Row[] | null
  error: unknown
}

/** The backend returns at most so many rows, and doesn't say that there are more. */
const pageSize = 1000

/** Reads all rows of a query, page by page. The query needs an order without ties, else rows may be missed. */
export async function readAllRows(query: (from: number, to: number) => PromiseLike<Page>): Promise<Row[]> {
  const rows: Row[] = []
  for (;;) {
    needNetwork()
    const { data, error } = await query(rows.length, rows.length + pageSize - 1)
    if (error) throw error
    rows.push(...(data ?? []))
    if (!data || data.length < pageSize) return rows
  }
}
