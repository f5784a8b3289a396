import { BookingStatus } from './BookingStatus.ts'

/** The status of the booking that a chat room is about; "none" without a booking. */
export type ChatBookingStatus = BookingStatus | 'none'

export const ChatBookingStatus = {
  /** Takes the status as the room has stored it. */
  parse: (stored: unknown): ChatBookingStatus => BookingStatus.read(stored) ?? 'none',
}
