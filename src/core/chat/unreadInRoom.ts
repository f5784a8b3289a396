import type { ChatRoom } from './ChatRoom.ts'
import type { ChatViews } from './LastViewedNotifier.ts'

/** The clocks of the phone and of the backend may differ by this much. */
export const viewMargin = 2000

/**
 * How many messages of the room wait for the user. Where the app does not hold the newest one, it only knows that there
 * is something: that counts as one.
 */
export function unreadInRoom(room: ChatRoom, userId: string, views: ChatViews): number {
  const seenUntil = +(views.rooms.get(room.id) ?? views.since) - viewMargin
  const unread = room.messages.filter((message) => message.senderId !== userId && +message.timestamp > seenUntil)
  if (unread.length || !room.lastMessage) return unread.length
  return Number(+room.lastActivity > Math.max(seenUntil, +(room.messages.at(-1)?.timestamp ?? 0)))
}
