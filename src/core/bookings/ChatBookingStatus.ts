import { BookingStatus } from './BookingStatus.ts'

/** Where the booking stands that a chat room is about, when there is one. */
export type ChatBookingStatus = BookingStatus | 'none'

export const ChatBookingStatus = {
  /** Rooms keep the status as it is stored. */
  parse: (stored: unknown): ChatBookingStatus => BookingStatus.read(stored) ?? 'none',
}
