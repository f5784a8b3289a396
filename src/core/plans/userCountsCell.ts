import { readFamily } from '../backend/readFamily.ts'
import { tryTwice } from '../backend/tryTwice.ts'
import { adminServiceCell } from './SupabaseAdminService.ts'

/** For admins: how many people use the app. Setting the cell counts them again. */
export const userCountsCell = readFamily('[SupabaseAdminService.getUserCounts] Error: ', (store) =>
  tryTwice(() => store.get(adminServiceCell).getUserCounts()),
)('all')
