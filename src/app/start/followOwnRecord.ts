import { presentSession } from '../../core/backend/session.ts'
import { whenRefused } from '../../core/backend/whenRefused.ts'
import { authControllerCell, currentUserCell, currentUserIdCell } from '../../core/people/AuthController.ts'
import { keptUser } from '../../core/people/keptUser.ts'
import { authServiceCell } from '../../core/people/SupabaseAuthService.ts'
import { whyBarred } from '../../core/people/signInErrors.ts'
import { elapsedSince } from '../../core/tools/elapsedSince.ts'
import { leaveSession } from './leaveSession.ts'

const pause = 60_000

let isReading = false
let lastDoubt = Number.NEGATIVE_INFINITY

/**
 * Follows what becomes of the user's own account while the app is open. A user who is banned or frozen, or whose
 * account is gone, is signed out and told why, instead of being refused at each step.
 */
export function followOwnRecord(): void {
  whenRefused((status) => {
    if (status !== 401) return void readAgain()
    // Either the session has ended, or the tables refuse everybody. In the second case each request is refused, so the
    // reason is asked for only now and then.
    if (elapsedSince(lastDoubt) < pause) return
    lastDoubt = Date.now()
    void readAgain()
  })
  watchPresentUser()
  presentSession.watch(watchPresentUser)
  // Another tab stores its record in the same place, such as after a change of name.
  addEventListener('storage', ({ key }) => {
    const kept = key === keptUser.key ? keptUser.read() : undefined
    const store = presentSession.store()
    if (kept && kept.id === store.get(currentUserIdCell)) store.get(authControllerCell).syncUser(kept)
  })
}

function watchPresentUser(): void {
  const store = presentSession.store()
  store.sub(currentUserCell, () => {
    const user = store.get(currentUserCell)
    const reason = user && whyBarred(user)
    if (reason) void leaveSession(reason)
  })
}

/** The database has refused something: finds out whether the account may still be used. */
async function readAgain(): Promise<void> {
  const store = presentSession.store()
  const userId = store.get(currentUserIdCell)
  if (!userId || isReading) return
  isReading = true
  const user = await store.get(authControllerCell).reloadUser(userId)
  const reason = user ? undefined : await store.get(authServiceCell).whyEnded()
  isReading = false
  if (reason && store === presentSession.store()) await leaveSession(reason)
}
