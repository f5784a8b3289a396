import { type Store, sessionEndCell } from '../backend/session.ts'
import { chatServiceCell } from '../chat/ChatService.ts'
import type { Booking } from './Booking.ts'

/** Tells in the chat of guest and owner what became of their booking. The signed-in user is the sender. */
export async function postBookingNotice(
  store: Store,
  { id, guestId, ownerId, houseId }: Booking,
  type: 'booking_active' | 'booking_refused' | 'booking_rollback',
  text: string,
): Promise<void> {
  const chat = store.get(chatServiceCell)
  const room = await chat.getOrCreateRoom(guestId, ownerId, houseId)
  if (!store.get(sessionEndCell).aborted) await chat.sendMessage(room.id, { text, type, bookingId: id })
}
