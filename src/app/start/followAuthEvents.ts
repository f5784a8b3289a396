import type { BackendClient } from '../../core/backend/BackendClient.ts'
import { clearSession, forgetUserOnDevice, presentSession } from '../../core/backend/session.ts'
import { authServiceCell } from '../../core/people/SupabaseAuthService.ts'
import { SessionEndedError } from '../../core/people/signInErrors.ts'
import { hasSignedOut, noteSignIn, storageKey, storedSession } from '../../core/people/storedSession.ts'
import { whySignedOutCell } from '../../core/start/whySignedOutCell.ts'
import { log } from '../../core/tools/log.ts'
import { returnVisit } from './returnVisit.ts'

/**
 * Keeps this tab in step with the other tabs and with the backend. When the user was signed out in another tab, or by
 * the backend, this tab signs out too. When another user has signed in, the app is loaded anew.
 */
export function followAuthEvents({ auth }: BackendClient): void {
  let userId = storedSession()?.userId
  let beginsAnew = false

  function follow(now: string | undefined): void {
    // News of another tab come in two ways, in any order. A reload reads the latest state by itself.
    if (beginsAnew) return
    const before = userId
    userId = now
    if (now === before) return
    const isOwnDoing = returnVisit.isUnderWay() || presentSession.store().get(authServiceCell).isAtWork
    if (isOwnDoing) {
      // A link may have signed in another user, who must not find what the device keeps of the first one.
      if (before) forgetUserOnDevice()
      return
    }
    beginsAnew = now !== undefined
    const isWanted = hasSignedOut()
    // The client waits until its listeners return, so calls of the client have to come later.
    setTimeout(() => {
      if (now) return location.reload()
      clearSession()
      if (before && !isWanted) presentSession.store().set(whySignedOutCell, new SessionEndedError())
    })
  }

  auth.onAuthStateChange((event, session) => {
    log(`SupabaseAuthService: Auth state changed — ${event}`)
    if (session) noteSignIn()
    if (session || event === 'SIGNED_OUT') follow(session?.user.id)
  })
  // A tab without a network signs out by deleting the stored session, and a tab that has just opened may have missed an
  // event.
  addEventListener('storage', ({ key }) => {
    if (key === storageKey() || key === null) follow(storedSession()?.userId)
  })
}
