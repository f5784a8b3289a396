import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { authControllerCell, currentUserCell } from '../people/AuthController.ts'
import { planControllerCell } from '../plans/PlanController.ts'
import { adminSettingsStreamCell, freeModeCell } from '../settings/ConfigController.ts'
import { attempt } from '../tools/attempt.ts'
import { reloadHouses } from './reloadHouses.ts'

/** After the end of free mode the backend has many houses to switch off. The app waits so long before it reads them. */
const pause = 4000

/** While this is watched, houses and plans are brought up to date when free mode begins or ends. */
export const freeModeWatcherCell = atom(
  (get) => get(freeModeCell),
  (get) => followFreeMode(get(storeCell)),
)
freeModeWatcherCell.onMount = (follow) => follow()

function followFreeMode(store: Store): () => void {
  let known = store.get(adminSettingsStreamCell)
  return store.sub(adminSettingsStreamCell, () => {
    const before = known
    known = store.get(adminSettingsStreamCell)
    if (!before || before.freeMode === known?.freeMode) return
    if (!before.freeMode) reloadHouses(store)
    else {
      if (before.freeModeActivatedAt) store.get(planControllerCell).resumePlan(before.freeModeActivatedAt)
      // An admin's list of users still has the old ends of their plans.
      void store.get(authControllerCell).refreshAllUsers()
      setTimeout(() => void settle(store), pause)
    }
  })
}

async function settle(store: Store): Promise<void> {
  if (store.get(sessionEndCell).aborted) return
  const user = store.get(currentUserCell)
  if (user?.role === 'admin') {
    await attempt('[PlanController._tryServerEnforcement] failed: ', () =>
      store.get(planControllerCell).enforcePlanQuotasForAllUsers(),
    )
  }
  if (user) void store.get(planControllerCell).refreshFromDB(user.id)
  reloadHouses(store)
}
