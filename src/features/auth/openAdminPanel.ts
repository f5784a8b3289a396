import { replaceAllPages } from '../../app/navigation/openPages.ts'
import { initForUser } from '../../core/flows/initForUser.ts'
import type { AppUser } from '../../core/records/AppUser.ts'
import { authControllerCell } from '../../core/state/AuthController.ts'
import type { Store } from '../../core/state/session.ts'

/** Whoever leaves the panel later stands in the owner mode. */
export function openAdminPanel(store: Store, admin: AppUser): Promise<void> {
  initForUser(store, admin)
  store.get(authControllerCell).setRole('renter')
  return replaceAllPages('taveloShell', { adminMode: true, askForName: false })
}
