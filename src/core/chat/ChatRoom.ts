import { type Row, text, textOrNone } from '../backend/row.ts'
import { parseBoolValue, parseDateTimeValue } from '../tools/values.ts'
import type { ChatMessage } from './ChatMessage.ts'

/** The conversation of a guest and an owner about a house. */
export interface ChatRoom {
  readonly id: string
  readonly guestId: string
  readonly guestName: string
  readonly ownerId: string
  readonly ownerName: string
  readonly houseId: string | null
  readonly houseTitle: string | null
  /** The messages that the app holds, oldest first. There are none until the room has been opened. */
  readonly messages: readonly ChatMessage[]
  /** The messages have been read since the app was started: one that is missing was deleted. */
  readonly isRead: boolean
  readonly lastActivity: Date
  /** The beginning of the last message; empty while nobody has written. */
  readonly lastMessage: string
  /** When each of the two last wrote, as far as those messages still exist. */
  readonly guestWroteAt: Date | null
  readonly ownerWroteAt: Date | null
  /** As it is stored: `ChatBookingStatus` reads it. */
  readonly bookingStatus: string
  readonly phoneExchanged: boolean
}

export const ChatRoom = {
  fromJson(row: Row): ChatRoom {
    return {
      id: text(row.id),
      guestId: text(row.guest_id),
      guestName: text(row.guest_name),
      ownerId: text(row.owner_id),
      ownerName: text(row.owner_name),
      houseId: textOrNone(row.house_id),
      houseTitle: textOrNone(row.house_title),
      messages: [],
      isRead: false,
      lastActivity: parseDateTimeValue(row.last_activity) ?? new Date(),
      lastMessage: text(row.last_message),
      guestWroteAt: parseDateTimeValue(row.guest_wrote_at),
      ownerWroteAt: parseDateTimeValue(row.owner_wrote_at),
      bookingStatus: text(row.booking_status, 'none'),
      phoneExchanged: parseBoolValue(row.phone_exchanged, false),
    }
  },

  /** When the user and the other one last wrote. */
  wroteAt: (room: ChatRoom, userId: string) =>
    room.guestId === userId
      ? { mine: room.guestWroteAt, theirs: room.ownerWroteAt }
      : { mine: room.ownerWroteAt, theirs: room.guestWroteAt },
}
