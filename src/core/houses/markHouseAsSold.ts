import type { Store } from '../backend/session.ts'
import { changeOwnListing, whileChanging } from './changeOwnListing.ts'

/** Takes a property off the market for good. The backend deletes it some weeks later. */
export async function markHouseAsSold(store: Store, id: string): Promise<void> {
  await whileChanging(store, id, () =>
    changeOwnListing(store, id, { is_sold: true, is_enabled: false, show_on_map: false }),
  )
}
