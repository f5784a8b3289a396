import { leaveChat } from '../../app/start/leaveChatAtClose.ts'
import { leaveSession } from '../../app/start/leaveSession.ts'
import { presentSession } from '../../core/backend/session.ts'
import { tryTwice } from '../../core/backend/tryTwice.ts'
import { forgetChatViews } from '../../core/chat/LastViewedNotifier.ts'
import { currentUserIdCell } from '../../core/people/AuthController.ts'
import { userServiceCell } from '../../core/people/SupabaseUserService.ts'

/** Signs out on this device alone. */
export async function performLogout(): Promise<void> {
  leaveChat()
  await leaveSession()
}

/** Raises when the account is still there; the user then stays signed in. */
export async function performAccountDeletion(): Promise<void> {
  const store = presentSession.store()
  const userId = store.get(currentUserIdCell)
  // Where only the answer got lost, the second call finds nothing to delete, and says so.
  await tryTwice(() => store.get(userServiceCell).deleteUser())
  forgetChatViews(userId)
  await leaveSession()
}
