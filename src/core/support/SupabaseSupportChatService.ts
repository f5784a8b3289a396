import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { needNetwork } from '../backend/needNetwork.ts'
import { isDuplicate } from '../backend/refusals.ts'
import { isRow, type Row, text } from '../backend/row.ts'
import { clientCell } from '../backend/session.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { SupportChat } from './SupportChat.ts'
import { SupportLimits } from './SupportLimits.ts'
import { SupportMessage } from './SupportMessage.ts'

export interface NewSupportMessage {
  /** The same for each try, so that the message arrives once, and counts once against the user's limit. */
  readonly id: string
  readonly text: string
  readonly type?: 'text' | 'image'
}

/** The backend returns at most so many rows at once. */
const readLimit = 1000
const notFound = 'P0002'

/** The conversations between users and the administration. The database adds who has written a message, and when. */
export class SupabaseSupportChatService {
  constructor(private readonly client: BackendClient) {}

  /**
   * The user's newest conversation, closed or not: an admin often answers and closes it at once, and the user still has
   * to read the answer. The user's next question opens it again.
   */
  async getUserChat(userId: string): Promise<SupportChat | null> {
    const { data, error } = await this.client
      .from('support_chats')
      .select('*')
      .eq('user_id', userId)
      .order('updated_at', { ascending: false })
      .limit(1)
    if (error) throw error
    return data[0] ? SupportChat.fromJson(data[0]) : null
  }

  /** The id of the user's conversation. Begins one if there is none. */
  async initOrGetChat(userId: string): Promise<string> {
    try {
      needNetwork()
      const chat = await this.getUserChat(userId)
      if (chat) return chat.id
      const { data, error } = await this.client
        .from('support_chats')
        .insert({ user_id: userId })
        .select('id')
        .single<Row>()
      if (!error) return text(data.id)
      // Another phone of the user may have begun one at the same moment.
      const theirs = isDuplicate(error) && (await this.getUserChat(userId))
      if (!theirs) throw error
      return theirs.id
    } catch (error) {
      log(`[SupabaseSupportChatService.initOrGetChat] Error: ${errorText(error)}`)
      throw error
    }
  }

  /** Oldest first. */
  async getMessages(chatId: string): Promise<SupportMessage[]> {
    const { data, error } = await this.client
      .from('support_messages')
      .select('*')
      .eq('chat_id', chatId)
      .order('created_at', { ascending: false })
      .order('id')
      .limit(readLimit)
    if (error) throw error
    return data.map(SupportMessage.fromJson).reverse()
  }

  /** Sends a message, and returns it as stored. */
  async sendMessage(chatId: string, message: NewSupportMessage): Promise<SupportMessage> {
    const messages = () => this.client.from('support_messages')
    const sent = await messages()
      .insert({ chat_id: chatId, ...message })
      .select('*')
      .single<Row>()
    const isThere = sent.error && isDuplicate(sent.error)
    const { data, error } = isThere ? await messages().select('*').eq('id', message.id).single<Row>() : sent
    if (error) throw error
    return SupportMessage.fromJson(data)
  }

  /** Deletes a message. One that is gone already counts as deleted. */
  async deleteMessage(id: string): Promise<void> {
    const { error } = await this.client.rpc('delete_support_message', { p_message_id: id })
    if (!error || error.code === notFound) return
    log(`[SupabaseSupportChatService.deleteMessage] RPC error: ${errorText(error)}`)
    throw error
  }

  /** When the user may write again; `undefined` when there was no answer: then the database decides. */
  async checkRateLimit(userId: string): Promise<SupportLimits | undefined> {
    const { data, error } = await this.client.rpc('check_support_rate_limit', { p_user_id: userId })
    if (!error && isRow(data)) return SupportLimits.fromJson(data)
    log(`[SupabaseSupportChatService.checkRateLimit] Error: ${errorText(error ?? data)}`)
    return undefined
  }

  resetUnreadCount = (chatId: string) => this.changeChat(chatId, { unread_count: 0 })
  closeChat = (chatId: string) => this.changeChat(chatId, { status: 'closed' })
  reopenChat = (chatId: string) => this.changeChat(chatId, { status: 'open' })

  private async changeChat(id: string, columns: object): Promise<void> {
    const { data, error } = await this.client.from('support_chats').update(columns).eq('id', id).select('id')
    if (error) throw error
    if (!data.length) throw new Error(`The support chat ${id} was not changed`)
  }
}

export const supportChatServiceCell = atom((get) => new SupabaseSupportChatService(get(clientCell)))
