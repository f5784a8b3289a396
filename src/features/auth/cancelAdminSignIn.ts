import { clearSession, type Store } from '../../core/backend/session.ts'
import { authServiceCell } from '../../core/people/SupabaseAuthService.ts'

/**
 * For an admin whom Google's page has signed in, and who goes back before typing the PIN. Signs him out here and in the
 * other tabs. The sign-in page opens.
 */
export async function cancelAdminSignIn(store: Store): Promise<void> {
  await store.get(authServiceCell).signOut()
  clearSession()
}
