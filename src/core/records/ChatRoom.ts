import { BookingStatus } from './BookingStatus.ts'
import type { ChatMessage } from './ChatMessage.ts'
import { type Row, text, textOrNone } from './row.ts'
import { parseBoolValue, parseDateTimeValue } from './values.ts'

/** Where the booking stands that a room is about, when there is one. */
export type ChatBookingStatus = BookingStatus | 'none'

export const ChatBookingStatus = {
  parse: (value: unknown): ChatBookingStatus => BookingStatus.read(value) ?? 'none',
}

/** Where a guest and an owner talk about a house. */
export interface ChatRoom {
  readonly id: string
  readonly guestId: string
  readonly guestName: string
  readonly ownerId: string
  readonly ownerName: string
  readonly houseId: string | null
  readonly houseTitle: string | null
  /** Those that the app holds, oldest first: none until the room has been opened. */
  readonly messages: readonly ChatMessage[]
  readonly lastActivity: Date
  /** The beginning of the last message; empty while nobody has written. */
  readonly lastMessage: string
  readonly bookingStatus: ChatBookingStatus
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
      lastActivity: parseDateTimeValue(row.last_activity) ?? new Date(),
      lastMessage: text(row.last_message),
      bookingStatus: ChatBookingStatus.parse(row.booking_status),
      phoneExchanged: parseBoolValue(row.phone_exchanged, false),
    }
  },

  withMessages: (room: ChatRoom, messages: readonly ChatMessage[]): ChatRoom => ({ ...room, messages }),
}
