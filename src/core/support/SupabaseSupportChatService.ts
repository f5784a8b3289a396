import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { liveCell } from '../backend/liveCell.ts'
import { clientCell } from '../backend/session.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { SupportChat } from './SupportChat.ts'

export class SupabaseSupportChatService {
  constructor(private readonly client: BackendClient) {}

  /** The user's newest open conversation. */
  async getUserChat(userId: string): Promise<SupportChat | null> {
    const { data, error } = await this.client
      .from('support_chats')
      .select('*')
      .match({ user_id: userId, status: 'open' })
      .order('updated_at', { ascending: false })
      .limit(1)
    if (error) throw error
    return data[0] ? SupportChat.fromJson(data[0]) : null
  }
}

export const supportChatServiceCell = atom((get) => new SupabaseSupportChatService(get(clientCell)))

/** The signed-in user's open conversation, none while he has not begun one. It follows its table. */
export const userSupportChatCell = liveCell({
  table: 'support_chats',
  filter: (store) => `user_id=eq.${store.get(currentUserIdCell)}`,
  read: (store) => store.get(supportChatServiceCell).getUserChat(store.get(currentUserIdCell)),
})
