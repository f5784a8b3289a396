import { ChatRoom } from './ChatRoom.ts'
import type { ChatViews } from './LastViewedNotifier.ts'

/** The clocks of the phone and of the backend may differ by this much. */
const margin = 2000

/**
 * How many messages in the room the user has not seen. If the app doesn't hold the other's newest message, it only
 * knows that there is one, which counts as 1.
 */
export function unreadInRoom(room: ChatRoom, userId: string, views: ChatViews): number {
  const seenUntil = views.rooms.get(room.id)?.at(-1)?.seenUntil ?? +views.since - margin
  const theirs = room.messages.filter(({ senderId }) => senderId !== userId)
  const unread = theirs.filter(({ timestamp }) => +timestamp > seenUntil)
  if (unread.length) return unread.length
  const wroteAt = +(ChatRoom.wroteAt(room, userId).theirs ?? 0)
  return Number(wroteAt > Math.max(seenUntil, +(theirs.at(-1)?.timestamp ?? 0)))
}
