import type { AppUser } from '../records/AppUser.ts'
import { authControllerCell } from '../state/AuthController.ts'
import { houseControllerCell } from '../state/HouseController.ts'
import type { Store } from '../state/session.ts'
import { loadSignedInUserData } from './loadSignedInUserData.ts'

/** Brings up the session of a user who was signed in already. The shell waits for none of the loading. */
export function initForUser(store: Store, user: AppUser): void {
  const auth = store.get(authControllerCell)
  void auth.loadUserData(user)
  auth.setRole('client')
  const houses = store.get(houseControllerCell)
  houses.restoreCachedHouses()
  void loadSignedInUserData(store, user).then(() => user.role === 'renter' && houses.refreshHouses())
}
