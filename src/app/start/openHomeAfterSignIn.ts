import type { Store } from '../../core/backend/session.ts'
import type { AppUser } from '../../core/people/AppUser.ts'
import { authControllerCell } from '../../core/people/AuthController.ts'
import { attempt } from '../../core/tools/attempt.ts'
import { replaceAllPages } from '../navigation/openPages.ts'
import { fetchScreen } from '../navigation/pageContent.ts'

/** Every sign-in begins in client mode. A user without a password, who came by Google, chooses one first. */
export function openHomeAfterSignIn(store: Store, user: AppUser, askForName = false): Promise<void> {
  store.get(authControllerCell).setRole('client')
  if (!user.hasPassword) return replaceAllPages('secureAccount')
  // Otherwise the page of the first tab would start to load only after the shell, which is slow on a poor line.
  void attempt('[openHomeAfterSignIn] ', () => fetchScreen('clientHouses'))
  return replaceAllPages('taveloShell', { adminMode: false, askForName })
}
