import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import type { Known } from '../backend/Known.ts'
import { liveCell } from '../backend/liveCell.ts'
import { liveRows } from '../backend/liveRows.ts'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { Outbox } from '../chat/Outbox.ts'
import type { UnsentText } from '../chat/unsentTexts.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { type NewSupportMessage, supportChatServiceCell } from './SupabaseSupportChatService.ts'
import { SupportChat } from './SupportChat.ts'
import type { SupportMessage } from './SupportMessage.ts'

/** The signed-in user's conversation, if there is one. It follows its table. */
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

/** Messages that were sent from this phone in this session. They show at once, even if the live channel is silent. */
const sentCell = atomFamily((_chatId: string) => atom<readonly SupportMessage[]>([]))

const readCell = atomFamily((chatId: string) =>
  liveCell({
    table: 'support_messages',
    filter: () => `chat_id=eq.${chatId}`,
    read: async (store) => {
      // The answer includes all messages that were sent before this request. One that is missing in it was deleted.
      const told = store.get(sentCell(chatId))
      return { told, messages: await store.get(supportChatServiceCell).getMessages(chatId) }
    },
  }),
)

/** The messages of a conversation, oldest first. They follow their table while they are shown. */
export const supportMessagesCell = atomFamily((chatId: string) =>
  atom(
    (get): Known<readonly SupportMessage[]> => {
      const { value, reading } = get(readCell(chatId))
      const { told, messages } = value ?? { told: [], messages: [] }
      const isNew = (sent: SupportMessage) => !told.includes(sent) && !messages.some(({ id }) => id === sent.id)
      const sent = get(sentCell(chatId)).filter(isNew)
      return value || sent.length ? { value: [...messages, ...sent], reading } : { reading }
    },
    (_get, set) => set(readCell(chatId)),
  ),
)

/** Sends a message. A second call with the same one doesn't send it twice. */
export async function sendSupportMessage(store: Store, chatId: string, message: NewSupportMessage): Promise<void> {
  const stored = await store.get(supportChatServiceCell).sendMessage(chatId, message)
  if (!store.get(sessionEndCell).aborted) store.set(sentCell(chatId), (sent) => [...sent, stored])
}

/** The texts that the user, or this admin, is writing in a conversation. */
export const supportOutboxCell = atomFamily((chatId: string) =>
  atom((get) => {
    const store = get(storeCell)
    const deliver = (message: UnsentText) => sendSupportMessage(store, chatId, message)
    return new Outbox(store, `support ${chatId}`, deliver, get(sessionEndCell))
  }),
)
