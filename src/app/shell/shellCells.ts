import { atom } from 'jotai/vanilla'
import { chatRoomsCell } from '../../core/chat/ChatController.ts'
import { chatLastViewedCell } from '../../core/chat/LastViewedNotifier.ts'
import { unreadInRoom } from '../../core/chat/unreadInRoom.ts'
import { notificationFeedCell, readIdsCell, unreadCountCell } from '../../core/notifications/NotifPolling.ts'
import { currentUserIdCell } from '../../core/people/AuthController.ts'

/** A screen asks the shell for another tab by writing here its place, which `tabSets.ts` names. */
export const requestedTabCell = atom<number | null>(null)

/** True when the admin has asked to leave admin mode. */
export const leaveAdminCell = atom(false)

/** True if leaving the wizard for a new listing would lose data. */
export const addHasDataCell = atom(false)

/** True if a client has opened the wizard: leaving it then leads back to client mode. */
export const addOpenedFromClientCell = atom(false)

/** How many messages the user has not read, in all rooms. */
export const messagesBadgeCell = atom((get) => {
  const userId = get(currentUserIdCell)
  const views = get(chatLastViewedCell)
  return get(chatRoomsCell).reduce((sum, room) => sum + unreadInRoom(room, userId, views), 0)
})

/**
 * How many notifications the user has not read. Those that were just read don't count, even if the backend still says
 * so.
 */
export const profileBadgeCell = atom((get) => {
  const readIds = get(readIdsCell)
  const lagging = get(notificationFeedCell).filter(({ id, isRead }) => !isRead && readIds.has(id))
  return Math.max(0, get(unreadCountCell) - lagging.length)
})

/** The numbers on the tabs, by the kind that a tab names. Admins have none. */
export const badgesCell = atom((get) => ({ messages: get(messagesBadgeCell), profile: get(profileBadgeCell) }))
export const noBadgesCell = atom({ messages: 0, profile: 0 })
