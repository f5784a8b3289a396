import { leaveChat } from '../../app/start/leaveChatAtClose.ts'
import { clearSession, presentSession } from '../../core/backend/session.ts'
import { authServiceCell } from '../../core/people/SupabaseAuthService.ts'
import { userServiceCell } from '../../core/people/SupabaseUserService.ts'

/** Signs out on this device alone. */
export async function performLogout(): Promise<void> {
  leaveChat()
  await forgetUser()
}

/** Raises when the account is still there; the user then stays signed in. */
export async function performAccountDeletion(): Promise<void> {
  await presentSession.store().get(userServiceCell).deleteUser()
  await forgetUser()
}

async function forgetUser(): Promise<void> {
  const signedOut = presentSession.store().get(authServiceCell).signOut()
  const patience = new Promise<boolean>((resolve) => setTimeout(() => resolve(false), 500))
  const isDone = await Promise.race([signedOut, patience])
  clearSession()
  // It still works for the old session, or holds it in memory where the device refuses storage.
  if (!isDone) location.reload()
}
