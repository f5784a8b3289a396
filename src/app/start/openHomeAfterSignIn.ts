import type { AppUser } from '../../core/records/AppUser.ts'
import { authControllerCell } from '../../core/state/AuthController.ts'
import type { Store } from '../../core/state/session.ts'
import { replaceAllPages } from '../navigation/openPages.ts'

/** Every sign-in begins in client mode. Whom only Google lets in chooses a password first. */
export function openHomeAfterSignIn(store: Store, user: AppUser, askForName = false): Promise<void> {
  store.get(authControllerCell).setRole('client')
  if (!user.hasPassword) return replaceAllPages('secureAccount')
  return replaceAllPages('taveloShell', { adminMode: false, askForName })
}
