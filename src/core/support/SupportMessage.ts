import { type Row, text, textOrNone } from '../backend/row.ts'

/** A message between a user and the administration. */
export interface SupportMessage {
  readonly id: string
  readonly senderId: string | null
  /** For an image this is its address. */
  readonly text: string
  readonly isImage: boolean
  readonly isAdmin: boolean
  /** As the backend writes it, in UTC. */
  readonly createdAt: string
}

export const SupportMessage = {
  fromJson: (row: Row): SupportMessage => ({
    id: text(row.id),
    senderId: textOrNone(row.sender_id),
    text: text(row.text),
    isImage: row.type === 'image',
    isAdmin: row.is_admin === true,
    createdAt: text(row.created_at),
  }),

  /** The time in UTC, such as "9:05", wherever the reader is. */
  timeText({ createdAt }: SupportMessage): string {
    const time = /T(\d{2}):(\d{2})/.exec(createdAt)
    return time ? `${Number(time[1])}:${time[2]}` : ''
  },
}
