import { attempt } from '../attempt.ts'
import type { AppUser } from '../records/AppUser.ts'
import { authControllerCell } from '../state/AuthController.ts'
import { houseControllerCell } from '../state/HouseController.ts'
import { type Store, sessionEndCell } from '../state/session.ts'

/** Brings up the session of a user who was signed in already. The shell waits for none of the loading. */
export function initForUser(store: Store, user: AppUser): void {
  const auth = store.get(authControllerCell)
  void auth.loadUserData(user)
  auth.setRole('client')
  store.get(houseControllerCell).restoreCachedHouses()
  void runDeferredSteps(store, user)
}

/** One after the other, so that a slow network serves the first things first. */
async function runDeferredSteps(store: Store, user: AppUser): Promise<void> {
  const houses = store.get(houseControllerCell)
  const steps: [name: string, step: () => unknown][] = [
    ['setSavedHouseIds', () => houses.setSavedHouseIds(new Set(user.savedHouses))],
    ['refreshHouses', () => user.role === 'renter' && houses.refreshHouses({ force: true })],
  ]
  for (const [name, step] of steps) {
    if (store.get(sessionEndCell).aborted) return
    await attempt(`[AppInitializer] Deferred: ${name} failed: `, step)
  }
}
