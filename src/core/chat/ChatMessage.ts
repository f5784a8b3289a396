import { type Row, text, textOrNone } from '../backend/row.ts'
import { parseDateTimeValue } from '../tools/values.ts'
import type { ChatView } from './LastViewedNotifier.ts'

/** A message in a chat room, or a notice about a booking. */
export interface ChatMessage {
  readonly id: string
  readonly senderId: string
  readonly senderName: string
  readonly text: string
  /** "text", "phone_exchange", "booking_request", "booking_accepted", "booking_rejected", "booking_rollback" */
  readonly type: string
  readonly timestamp: Date
  readonly bookingId: string | null
  readonly isPinned: boolean
  readonly pinnedUntil: Date | null
  readonly isEdited: boolean
}

/** Other names that are in use for the same notices. */
const otherNames: Readonly<Record<string, string>> = {
  booking_active: 'booking_accepted',
  booking_refused: 'booking_rejected',
}

export const ChatMessage = {
  columns: 'id, room_id, sender_id, sender_name, text, type, booking_id, is_pinned, pinned_until, timestamp, is_edited',

  fromJson(row: Row): ChatMessage {
    const type = text(row.type, 'text')
    return {
      id: text(row.id),
      senderId: text(row.sender_id),
      senderName: text(row.sender_name),
      text: text(row.text),
      type: Object.hasOwn(otherNames, type) ? (otherNames[type] ?? type) : type,
      timestamp: parseDateTimeValue(row.timestamp ?? row.created_at) ?? new Date(),
      bookingId: textOrNone(row.booking_id),
      isPinned: row.is_pinned === true,
      pinnedUntil: parseDateTimeValue(row.pinned_until),
      isEdited: row.is_edited === true,
    }
  },
}

export const compareMessages = (a: ChatMessage, b: ChatMessage): number =>
  +a.timestamp - +b.timestamp || (a.id < b.id ? -1 : Number(a.id > b.id))

const lasting = ['phone_exchange', 'booking_request', 'booking_accepted', 'booking_rejected', 'booking_rollback']
const shownFor = 48 * 3_600_000

/**
 * The messages of a room that are still shown: notices for ever, ordinary ones until two days after the user has seen
 * them. `views` are those of the room.
 */
export function recentChatMessages(
  messages: readonly ChatMessage[],
  views: readonly ChatView[],
  now: number,
): ChatMessage[] {
  const goneUntil = views.findLast(({ at }) => now - at >= shownFor)?.seenUntil ?? 0
  return messages.filter(({ type, timestamp }) => lasting.includes(type) || +timestamp > goneUntil)
}
