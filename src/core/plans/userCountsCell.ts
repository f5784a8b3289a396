import { readFamily } from '../backend/readFamily.ts'
import { adminServiceCell } from './SupabaseAdminService.ts'

/** For admins: how many people use the app. Setting the cell counts them again. */
export const userCountsCell = readFamily('[SupabaseAdminService.getUserCounts] Error: ', (store) =>
  store.get(adminServiceCell).getUserCounts(),
)('all')
