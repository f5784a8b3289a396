import type { Store } from '../backend/session.ts'
import { log } from '../tools/log.ts'
import { houseServiceCell } from './HouseService.ts'
import { ownListingsControllerCell } from './OwnListingsController.ts'

/** Enables a listing that is off without a reason. What its owner, a plan or a sale has switched off stays off. */
export async function reopenHouse(store: Store, houseId: string, reason: string): Promise<void> {
  const houses = store.get(houseServiceCell)
  const house = await houses.getHouse(houseId)
  if (!house || house.isEnabled || house.isSold || house.disabledReason) return
  log(`${reason} — re-enabling`)
  await houses.updateHouse(house, { ...house, isEnabled: true })
  await store.get(ownListingsControllerCell).refresh({ force: true })
}
