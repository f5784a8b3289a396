import { liveCell } from '../backend/liveCell.ts'
import { clientCell } from '../backend/session.ts'

/** The status of the newest payments. Each follows the request that it belongs to. */
export const paymentsCell = liveCell({
  table: 'payments',
  async read(store) {
    const { data, error } = await store
      .get(clientCell)
      .from('payments')
      .select('id, status')
      .order('created_at', { ascending: false })
      .limit(100)
    if (error) throw error
    return data.map(({ id, status }) => ({ id: String(id), status: String(status) }))
  },
})
