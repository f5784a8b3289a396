import { type Row, text, textOrNone } from '../backend/row.ts'

/** What a user asks the administration, and what it answers. */
export interface SupportMessage {
  readonly id: string
  readonly senderId: string | null
  /** Of an image: its address. */
  readonly text: string
  readonly isImage: boolean
  readonly isAdmin: boolean
  /** As the backend writes it: its hours are those of UTC. */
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

  /** "9:05", wherever the reader is. */
  timeText({ createdAt }: SupportMessage): string {
    const time = /T(\d{2}):(\d{2})/.exec(createdAt)
    return time ? `${Number(time[1])}:${time[2]}` : ''
  },
}
