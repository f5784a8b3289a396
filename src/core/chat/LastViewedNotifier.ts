import { atom } from 'jotai/vanilla'
import { isRow, type Row } from '../backend/row.ts'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { backendClock } from '../device/backendClock.ts'
import { preferences } from '../device/preferences.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { parseDateTimeValue } from '../tools/values.ts'

/** A moment at which the user saw new messages in a chat room. Both times are in milliseconds. */
export interface ChatView {
  readonly at: number
  /** The time of the newest message that the user has seen. */
  readonly seenUntil: number
}

/** How far the signed-in user has read each chat room on this device. */
export interface ChatViews {
  /** When the user first used this device. It counts for rooms that were not opened here since. */
  readonly since: Date
  /** The latest view of a room comes last. */
  readonly rooms: ReadonlyMap<string, readonly ChatView[]>
}

/** More views of a room are not needed: it only keeps its newest 15 messages, and some booking requests. */
const viewLimit = 30

const key = 'chat_last_viewed'

/** The times of all users of this device. Two of them may share a room, so each has an entry. */
function readAll(): Row {
  try {
    const stored: unknown = JSON.parse(preferences.get(key) ?? '{}')
    return isRow(stored) ? stored : {}
  } catch (error) {
    log(`[LastViewedNotifier] Load failed: ${errorText(error)}`)
    return {}
  }
}

/** When nothing is stored for this user, the present moment is stored as the first use of the device. */
function read(userId: string): ChatViews {
  const stored = readAll()[userId]
  const { since, rooms } = isRow(stored) ? stored : { since: null, rooms: null }
  const known = parseDateTimeValue(since)
  const views = { since: known ?? new Date(backendClock.now()), rooms: readRooms(rooms) }
  if (userId && !known) write(userId, views)
  return views
}

function readRooms(stored: unknown): ChatViews['rooms'] {
  const rooms = Object.entries(isRow(stored) ? stored : {})
  return new Map(
    rooms.map(([roomId, views]) => [
      roomId,
      (Array.isArray(views) ? views : [])
        .filter(isRow)
        .map(({ at, seenUntil }) => ({ at: Number(at) || 0, seenUntil: Number(seenUntil) || 0 })),
    ]),
  )
}

function write(userId: string, { since, rooms }: ChatViews): void {
  const all = { ...readAll(), [userId]: { since, rooms: Object.fromEntries(rooms) } }
  if (!preferences.set(key, JSON.stringify(all))) log('[LastViewedNotifier] Save failed: no storage')
}

/** Call when an account was deleted, so that none of its data stays on the device. */
export function forgetChatViews(userId: string): void {
  const { [userId]: gone, ...others } = readAll()
  if (gone) preferences.set(key, JSON.stringify(others))
}

const year = 365 * 24 * 60 * 60 * 1000

/**
 * Removes the times of users who have looked at no chat for a year, since their accounts may have been deleted on
 * another device. Those of the present user stay.
 */
export function forgetLostChatViews(presentUserId: string): void {
  for (const userId of Object.keys(readAll())) {
    const { since, rooms } = read(userId)
    const lastView = Math.max(+since, ...[...rooms.values()].flat().map(({ at }) => at))
    if (userId !== presentUserId && Date.now() - lastView > year) forgetChatViews(userId)
  }
}

const changedCell = atom<ChatViews | undefined>(undefined)
export const chatLastViewedCell = atom((get): ChatViews => get(changedCell) ?? read(get(currentUserIdCell)))

export class LastViewedNotifier {
  constructor(
    private readonly store: Store,
    private readonly ended: AbortSignal,
  ) {}

  /** Call when the user has seen the messages of a room until this time, which is that of the newest one. */
  markViewed(roomId: string, seenUntil: number): void {
    const userId = this.store.get(currentUserIdCell)
    if (!userId || this.ended.aborted) return
    // Another tab may have seen other rooms meanwhile.
    const { since, rooms: stored } = read(userId)
    const rooms = new Map([...this.store.get(chatLastViewedCell).rooms, ...stored])
    const known = rooms.get(roomId) ?? []
    if (seenUntil > (known.at(-1)?.seenUntil ?? 0)) {
      // No message is seen before it is written, even if the phone's clock says so.
      const view = { at: Math.max(Date.now(), seenUntil), seenUntil }
      rooms.set(roomId, [...known, view].slice(-viewLimit))
    }
    const views = { since, rooms }
    this.store.set(changedCell, views)
    write(userId, views)
  }
}

export const lastViewedNotifierCell = atom((get) => new LastViewedNotifier(get(storeCell), get(sessionEndCell)))
