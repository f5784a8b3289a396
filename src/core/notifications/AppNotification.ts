import { type Row, text } from '../backend/row.ts'
import { parseDateTimeValue } from '../tools/values.ts'

/** A notification for one user: about a booking or a plan, or from the administration. */
export interface AppNotification {
  readonly id: string
  readonly title: string
  readonly body: string
  readonly targetUserId: string
  readonly type: string
  readonly isRead: boolean
  readonly timestamp: Date
}

export const AppNotification = {
  fromJson(row: Row): AppNotification {
    const isRead = row.is_read ?? false
    if (typeof isRead !== 'boolean') throw new TypeError(`true or false expected, got ${JSON.stringify(isRead)}`)
    return {
      id: String(row.id ?? ''),
      title: text(row.title),
      body: text(row.body),
      targetUserId: text(row.target_user_id),
      type: text(row.type, 'general'),
      isRead,
      timestamp: parseDateTimeValue(row.timestamp) ?? new Date(),
    }
  },

  asRead: (notification: AppNotification): AppNotification => ({ ...notification, isRead: true }),
}
