import { openHomeAfterSignIn } from '../../app/start/openHomeAfterSignIn.ts'
import { initForUser } from '../../core/flows/initForUser.ts'
import type { Entrance } from '../../core/services/SupabaseAuthService.ts'
import type { Store } from '../../core/state/session.ts'

/** Opens the app for who has just come in. What he works with is loaded meanwhile; a newcomer is asked for his name. */
export function enterApp(store: Store, { user, isNew }: Entrance): Promise<void> {
  initForUser(store, user)
  return openHomeAfterSignIn(store, user, isNew)
}
