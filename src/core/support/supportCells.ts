import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import { liveCell } from '../backend/liveCell.ts'
import { liveRows } from '../backend/liveRows.ts'
import { sessionEndCell, storeCell } from '../backend/session.ts'
import { Outbox } from '../chat/Outbox.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { supportChatServiceCell } from './SupabaseSupportChatService.ts'
import { SupportChat } from './SupportChat.ts'

/** The signed-in user's open conversation, none while he has not begun one. It follows its table. */
export const userSupportChatCell = liveCell({
  table: 'support_chats',
  filter: (store) => `user_id=eq.${store.get(currentUserIdCell)}`,
  read: (store) => store.get(supportChatServiceCell).getUserChat(store.get(currentUserIdCell)),
})

/** For admins: all conversations, the latest first. */
export const allSupportChatsCell = liveRows({
  table: 'support_chats',
  fromRow: SupportChat.fromJson,
  order: (one, other) => +(other.updatedAt ?? 0) - +(one.updatedAt ?? 0),
})

/** The messages of a conversation, oldest first. They follow their table while they are shown. */
export const supportMessagesCell = atomFamily((chatId: string) =>
  liveCell({
    table: 'support_messages',
    filter: () => `chat_id=eq.${chatId}`,
    read: (store) => store.get(supportChatServiceCell).getMessages(chatId),
  }),
)

/** What is being written in a conversation, by its user or by this admin. */
export const supportOutboxCell = atomFamily((chatId: string) =>
  atom((get) => {
    const service = get(supportChatServiceCell)
    const deliver = (message: { id: string; text: string }) => service.sendMessage(chatId, message)
    return new Outbox(get(storeCell), `support ${chatId}`, deliver, get(sessionEndCell))
  }),
)
