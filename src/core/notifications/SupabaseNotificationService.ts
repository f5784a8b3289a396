import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { type Row, whole } from '../backend/row.ts'
import { clientCell } from '../backend/session.ts'
import { tryTwice } from '../backend/tryTwice.ts'
import { log } from '../tools/log.ts'
import { AppNotification } from './AppNotification.ts'

/** The newest notifications of a user, and how many of all that user's notifications are unread. */
export interface NotificationFeed {
  readonly items: readonly AppNotification[]
  readonly unreadCount: number
}

const listLimit = 50

export class SupabaseNotificationService {
  constructor(private readonly client: BackendClient) {}

  async loadFeed(userId: string): Promise<NotificationFeed> {
    const { data, error } = await this.client
      .from('notifications')
      .select('*')
      .eq('target_user_id', userId)
      .order('timestamp', { ascending: false })
      .order('id')
      .limit(listLimit)
    if (error) throw error
    const items = data.map(AppNotification.fromJson)
    const oldest = data[listLimit - 1]
    const older = oldest ? await this.countUnreadBefore(userId, oldest) : 0
    return { items, unreadCount: items.filter((item) => !item.isRead).length + older }
  }

  /**
   * Counts only notifications older than those in the list. If this request counted the list too, one that is read
   * between the two requests would count twice, or never.
   */
  private async countUnreadBefore(userId: string, { id, timestamp }: Row): Promise<number> {
    const { count, error } = await this.client
      .from('notifications')
      .select('id', { count: 'exact', head: true })
      .eq('target_user_id', userId)
      .eq('is_read', false)
      .or(`timestamp.lt."${timestamp}",and(timestamp.eq."${timestamp}",id.gt.${id})`)
    if (error) throw error
    return count ?? 0
  }

  /**
   * Sends a notification to everybody, and returns to how many. `id` is that of the broadcast: a second call with it
   * sends nobody a second one.
   */
  async sendToAll(id: string, title: string, message: string): Promise<number> {
    const sent = await tryTwice(async () => {
      const { data, error } = await this.client.rpc('admin_broadcast', { p_id: id, p_title: title, p_body: message })
      if (error) throw error
      return whole(data)
    })
    log(`[NotifService] Sent to all (${sent} users)`)
    return sent
  }

  async markRead(id: string): Promise<void> {
    const { error } = await this.client.from('notifications').update({ is_read: true }).eq('id', id)
    if (error) throw error
  }

  async markAllRead(userId: string): Promise<void> {
    const unread = this.client.from('notifications').update({ is_read: true }).eq('is_read', false)
    const { error } = await unread.eq('target_user_id', userId)
    if (error) throw error
  }
}

export const notificationServiceCell = atom((get) => new SupabaseNotificationService(get(clientCell)))
