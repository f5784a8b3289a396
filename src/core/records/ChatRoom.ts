import type { ChatMessage } from './ChatMessage.ts'
import { type Row, text, textOrNone } from './row.ts'
import { parseBoolValue, parseDateTimeValue } from './values.ts'

const statuses = ['none', 'pending', 'active', 'completed', 'cancelled', 'checkedIn', 'refused', 'expired'] as const

/** Where the booking stands that a room is about. */
export type ChatBookingStatus = (typeof statuses)[number]

const oldSpellings: Readonly<Record<string, ChatBookingStatus>> = {
  accepted: 'active',
  rejected: 'refused',
  checked_in: 'checkedIn',
}

export const ChatBookingStatus = {
  parse(value: unknown): ChatBookingStatus {
    const written = String(value)
    const old = Object.hasOwn(oldSpellings, written) ? oldSpellings[written] : undefined
    return old ?? statuses.find((status) => status === written) ?? 'none'
  },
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
