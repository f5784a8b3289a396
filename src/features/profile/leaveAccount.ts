import { leaveChat } from '../../app/start/leaveChatAtClose.ts'
import { forgetStoredSession, storedSession } from '../../app/start/storedSession.ts'
import { clearSession, clientCell, presentSession } from '../../core/backend/session.ts'
import { authServiceCell } from '../../core/people/SupabaseAuthService.ts'
import { userServiceCell } from '../../core/people/SupabaseUserService.ts'

/** Signs out on this device alone. */
export async function performLogout(): Promise<void> {
  const { auth } = presentSession.store().get(clientCell)
  const token = storedSession()?.accessToken
  leaveChat()
  await forgetUser()
  // Whoever has no network is signed out all the same: the device holds nothing more that the backend would accept.
  if (token) await auth.admin.signOut(token, 'local')
}

/** Raises when the account is still there; the user then stays signed in. */
export async function performAccountDeletion(): Promise<void> {
  await presentSession.store().get(userServiceCell).deleteUser()
  await forgetUser()
}

/**
 * The stored session goes first: the client then has nobody to sign out at the backend, for which it would need the
 * network, and only tells this tab and the others.
 */
async function forgetUser(): Promise<void> {
  forgetStoredSession()
  const signedOut = presentSession.store().get(authServiceCell).signOut()
  const patience = new Promise<boolean>((resolve) => setTimeout(() => resolve(false), 500))
  const isDone = await Promise.race([signedOut, patience])
  clearSession()
  // It still works for the old session, or holds it in memory where the device refuses storage.
  if (!isDone) location.reload()
}
