import { clearSession, presentSession } from '../../core/backend/session.ts'
import { authServiceCell } from '../../core/people/SupabaseAuthService.ts'
import { whySignedOutCell } from '../../core/start/whySignedOutCell.ts'
import type { AppError } from '../../core/tools/AppError.ts'

const patience = 500

/**
 * Signs out on this device, and opens the sign-in page. If the user did not ask for this, that page shows the reason.
 */
export async function leaveSession(reason?: AppError): Promise<void> {
  const signedOut = presentSession.store().get(authServiceCell).signOut()
  const isDone = await Promise.race([
    signedOut,
    new Promise<boolean>((resolve) => setTimeout(() => resolve(false), patience)),
  ])
  clearSession()
  if (reason) presentSession.store().set(whySignedOutCell, reason)
  // The client is still busy with the old session, or holds it in memory where the device refuses storage.
  if (!isDone) location.reload()
}
