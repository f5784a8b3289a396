import { type Row, text, textOrNone } from '../backend/row.ts'
import { parseDateTimeValue } from '../tools/values.ts'

/** A message between a user and the administration. */
export interface SupportMessage {
  readonly id: string
  readonly senderId: string | null
  /** For an image this is its address. */
  readonly text: string
  readonly isImage: boolean
  readonly isAdmin: boolean
  readonly createdAt: Date
}

export const SupportMessage = {
  fromJson: (row: Row): SupportMessage => ({
    id: text(row.id),
    senderId: textOrNone(row.sender_id),
    text: text(row.text),
    isImage: row.type === 'image',
    isAdmin: row.is_admin === true,
    createdAt: parseDateTimeValue(row.created_at) ?? new Date(),
  }),
}
