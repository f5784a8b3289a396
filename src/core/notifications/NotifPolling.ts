import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import type { Known, KnownChange } from '../backend/Known.ts'
import { liveQuery } from '../backend/liveQuery.ts'
import { clientCell, type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { every } from '../device/every.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { whileSignedIn } from '../people/whileSignedIn.ts'
import { attempt } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { AppNotification } from './AppNotification.ts'
import {
  type NotificationFeed,
  notificationServiceCell,
  type SupabaseNotificationService,
} from './SupabaseNotificationService.ts'

const feedCell = atom<Known<NotificationFeed>>({ reading: 'awaited' })
const emptyFeed: NotificationFeed = { items: [], unreadCount: 0 }
const markedCell = atom<ReadonlySet<string>>(new Set<string>())

/** The notifications that the user has read in this session, whether the backend knows it already or not. */
export const readIdsCell = atom((get) => get(markedCell))

const pause = 300_000

/** Keeps the signed-in user's notifications up to date, and marks them as read. */
export class NotifPolling {
  private refresh: (() => Promise<void>) | undefined

  constructor(
    private readonly store: Store,
    private readonly client: BackendClient,
    private readonly service: SupabaseNotificationService,
    private readonly ended: AbortSignal,
  ) {}

  /**
   * Follows the notifications until the returned function is called. If a change gets lost, the next poll brings it.
   */
  startPolling(userId: string): () => void {
    const feed = liveQuery({
      client: this.client,
      table: 'notifications',
      filter: `target_user_id=eq.${userId}`,
      counter: 'announcements',
      read: () => this.service.loadFeed(userId),
      publish: (change) => this.publish(change),
      ended: this.ended,
    })
    const stopPoll = every(pause, () => void feed.refresh(), this.ended)
    this.refresh = feed.refresh
    log(`[NotifPolling] Started polling for user ${userId} every ${pause / 1000}s`)
    return () => {
      stopPoll()
      feed.stop()
    }
  }

  private publish(change: KnownChange<NotificationFeed>): void {
    const before = this.store.get(feedCell).value?.unreadCount ?? 0
    this.store.set(feedCell, change)
    const unreadCount = this.store.get(feedCell).value?.unreadCount ?? 0
    if (unreadCount !== before) log(`[NotifPolling] Unread count: ${unreadCount}`)
  }

  async reload(): Promise<void> {
    await this.refresh?.()
  }

  /** Shows the notification as read at once, even if the backend can't be told. */
  async markRead(id: string): Promise<void> {
    this.mark([id])
    await this.tell('Mark read', () => this.service.markRead(id))
  }

  async markAllRead(): Promise<void> {
    const userId = this.store.get(currentUserIdCell)
    if (!userId) return
    this.mark((this.store.get(feedCell).value ?? emptyFeed).items.map(({ id }) => id))
    await this.tell('Mark all read', () => this.service.markAllRead(userId))
  }

  private mark(ids: readonly string[]): void {
    if (!this.ended.aborted) this.store.set(markedCell, (marked) => new Set([...marked, ...ids]))
  }

  private async tell(name: string, step: () => Promise<void>): Promise<void> {
    await attempt(`[NotifPolling] ${name} failed: `, async () => {
      await step()
      await this.refresh?.()
    })
  }
}

export const notificationPollerCell = atom(
  (get) => new NotifPolling(get(storeCell), get(clientCell), get(notificationServiceCell), get(sessionEndCell)),
)

/** Kept up to date while it is watched. */
const followedFeedCell = atom(
  (get) => get(feedCell),
  (get) => whileSignedIn(get(storeCell), (userId) => get(notificationPollerCell).startPolling(userId)),
)
followedFeedCell.onMount = (follow) => follow()

/** The user's notifications as the backend has them, and how the last request for them ended. */
export const knownNotificationsCell = atom((get) => get(followedFeedCell))
const lastFeedCell = atom((get) => get(followedFeedCell).value ?? emptyFeed)

/** The user's 50 newest notifications as the backend has them. */
export const notificationFeedCell = atom((get) => get(lastFeedCell).items)

/** How many notifications are unread on the backend, including those that are too old for the list. */
export const unreadCountCell = atom((get) => get(lastFeedCell).unreadCount)

/** All notifications of the user, the newest first. What was read in this session counts as read. */
export const myNotificationsCell = atom((get): AppNotification[] => {
  const userId = get(currentUserIdCell)
  const marked = get(readIdsCell)
  return get(notificationFeedCell)
    .filter((item) => item.targetUserId === userId)
    .map((item) => (marked.has(item.id) ? AppNotification.asRead(item) : item))
    .sort((a, b) => +b.timestamp - +a.timestamp)
})
