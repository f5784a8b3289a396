import { clearSession, type Store } from '../../core/backend/session.ts'
import { authServiceCell } from '../../core/people/SupabaseAuthService.ts'

/**
 * For a user whom a link or Google's page has signed in, and who goes back before the last step: a new password, or the
 * admins' PIN. Signs him out here and in the other tabs. The sign-in page opens, unless the caller opens another one.
 */
export async function giveUpEntrance(store: Store): Promise<void> {
  await store.get(authServiceCell).signOut()
  clearSession()
}
