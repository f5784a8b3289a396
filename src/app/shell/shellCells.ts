import { atom } from 'jotai/vanilla'
import { chatRoomsCell } from '../../core/chat/ChatController.ts'
import { chatLastViewedCell } from '../../core/chat/LastViewedNotifier.ts'
import { unreadInRoom } from '../../core/chat/unreadInRoom.ts'
import { notificationFeedCell, readIdsCell, unreadCountCell } from '../../core/notifications/NotifPolling.ts'
import { currentUserIdCell } from '../../core/people/AuthController.ts'

/** A screen asks the shell for another tab by writing its index here. */
export const requestedTabCell = atom<number | null>(null)

/** The admin has asked to leave the admin mode. */
export const leaveAdminCell = atom(false)

/** The wizard for a new listing holds something that leaving it would lose. */
export const addHasDataCell = atom(false)

/** The wizard was opened by a client: leaving it leads back to his houses. */
export const addOpenedFromClientCell = atom(false)

/** The messages that wait for the user in all his rooms. */
export const messagesBadgeCell = atom((get) => {
  const userId = get(currentUserIdCell)
  const views = get(chatLastViewedCell)
  return get(chatRoomsCell).reduce((sum, room) => sum + unreadInRoom(room, userId, views), 0)
})

/** The notifications that wait for the user. Those that he has just read count no more, though the backend lags behind. */
export const profileBadgeCell = atom((get) => {
  const readIds = get(readIdsCell)
  const lagging = get(notificationFeedCell).filter(({ id, isRead }) => !isRead && readIds.has(id))
  return Math.max(0, get(unreadCountCell) - lagging.length)
})

/** Counts by the kind that a tab names. Admins have none. */
export const badgesCell = atom((get) => ({ messages: get(messagesBadgeCell), profile: get(profileBadgeCell) }))
export const noBadgesCell = atom({ messages: 0, profile: 0 })
