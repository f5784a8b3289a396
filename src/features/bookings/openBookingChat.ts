import { openPage } from '../../app/navigation/openPages.ts'
import type { Booking } from '../../core/bookings/Booking.ts'

/** Opens the conversation of guest and owner about a booking. */
export function openBookingChat(booking: Booking, viewer: 'guest' | 'owner'): void {
  const { id, guestId, guestName, ownerId, ownerName, houseId, houseTitle, chatId } = booking
  void openPage('chat', {
    otherUserName: viewer === 'owner' ? guestName : ownerName,
    ownerId,
    guestId,
    viewerIsOwner: viewer === 'owner',
    roomId: chatId ?? undefined,
    houseId,
    houseTitle,
    bookingId: id,
  })
}
