import { type Row, text, whole } from '../backend/row.ts'
import { parseDateTimeValue } from '../tools/values.ts'

/** A user's conversation with the administration. */
export interface SupportChat {
  readonly id: string
  readonly userId: string
  readonly userName: string
  /** "general", or what it began with, such as "custom_plan" */
  readonly type: string
  readonly isOpen: boolean
  /** How many of the user's newest messages no admin has seen. */
  readonly unreadCount: number
  readonly lastMessage: string
  readonly updatedAt: Date | null
}

export const SupportChat = {
  fromJson(row: Row): SupportChat {
    return {
      id: text(row.id),
      userId: text(row.user_id),
      userName: text(row.user_name),
      type: text(row.type, 'general'),
      isOpen: row.status !== 'closed',
      unreadCount: whole(row.unread_count),
      lastMessage: text(row.last_message),
      updatedAt: parseDateTimeValue(row.updated_at),
    }
  },
}
