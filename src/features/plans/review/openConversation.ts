import { showErrorSnackBar } from '../../../app/messages/snackBars.ts'
import { openPage } from '../../../app/navigation/openPages.ts'
import { failureText } from '../../../core/backend/failureText.ts'
import type { Store } from '../../../core/backend/session.ts'
import type { AppUser } from '../../../core/people/AppUser.ts'
import { supportChatServiceCell } from '../../../core/support/SupabaseSupportChatService.ts'

/** Opens what a user and the admins have last written to each other. */
export async function openConversation(store: Store, { id, name }: AppUser): Promise<void> {
  try {
    const chat = await store.get(supportChatServiceCell).getUserChat(id)
    if (chat) await openPage('adminSupportInbox', { chat: { id: chat.id, userId: id, userName: name } })
    else showErrorSnackBar('لا توجد محادثات دعم بعد')
  } catch (error) {
    showErrorSnackBar(`فشل فتح المحادثة: ${failureText(error)}`)
  }
}
