import type { Row } from './row.ts'

interface Page {
  data: Row[] | null
  error: unknown
}

/** The backend cuts every answer at this many rows, without a word. */
const pageSize = 1000

/** Reads a query whole, page by page. The query needs an order that leaves no ties, else rows may be missed. */
export async function readAllRows(query: (from: number, to: number) => PromiseLike<Page>): Promise<Row[]> {
  const rows: Row[] = []
  for (;;) {
    const { data, error } = await query(rows.length, rows.length + pageSize - 1)
    if (error) throw error
    rows.push(...(data ?? []))
    if (!data || data.length < pageSize) return rows
  }
}
