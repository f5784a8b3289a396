import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { onReconnect } from '../backend/onReconnect.ts'
import { clientCell, type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { type ChatService, chatServiceCell } from './ChatService.ts'

/** "idle": the user has not written for a while; "ghost": the backend doesn't know that the user has the room open. */
export type PollingSpeed = 'off' | 'active' | 'idle' | 'ghost'

const pauses = { active: 8000, idle: 15_000, ghost: 30_000 }
/** Counts until the first answer has arrived, since the user sees no messages before that. */
const firstPause = 2000
const silence = 30_000
/** The phone that changes a booking has written its notice after this time, even on a slow network. */
const noticeAfter = 2000
const heartbeatEvery = 3
const failuresUntilLost = 3

/** The time for which one room is open. All that is started for the room ends with it. */
interface Visit {
  readonly roomId: string
  readonly end: AbortController
  speed: keyof typeof pauses
  lastActivityAt: number
  ticks: number
  isRead: boolean
  failures: number
  timer?: ReturnType<typeof setTimeout>
  /** The latest request. A newer one aborts it, since its answer may never come. */
  reading?: AbortController
}

const lostCell = atom(false)
/** True when the open room can't be reached: three requests in a row have failed. */
export const chatConnectionLostCell = atom((get) => get(lostCell))

/** Brings new messages into the room that is open on the screen. */
export class ChatPolling {
  readonly sessionId = `${Date.now().toString(36)}-${Math.floor(Math.random() * 16_777_215).toString(36)}`
  private visit: Visit | undefined

  constructor(
    private readonly store: Store,
    private readonly client: BackendClient,
    private readonly chat: ChatService,
    private readonly ended: AbortSignal,
  ) {}

  get speed(): PollingSpeed {
    return this.visit?.speed ?? 'off'
  }

  enterChat(roomId: string): void {
    if (this.ended.aborted) return
    if (this.visit?.roomId === roomId && this.visit.speed === 'active') {
      this.visit.lastActivityAt = Date.now()
      return
    }
    this.leave()
    const end = new AbortController()
    const visit: Visit = {
      roomId,
      end,
      speed: 'active',
      lastActivityAt: Date.now(),
      ticks: 0,
      isRead: false,
      failures: 0,
    }
    this.visit = visit
    this.ended.addEventListener('abort', () => this.leave(), { signal: end.signal })
    const wake = () => this.wake(visit)
    globalThis.document?.addEventListener('visibilitychange', wake, { signal: end.signal })
    globalThis.window?.addEventListener('online', wake, { signal: end.signal })
    const stop = onReconnect(this.client, () => this.readNow())
    end.signal.addEventListener('abort', stop)
    void this.register(visit)
    void this.read(visit)
    log(`[ChatPolling] enterChat(${roomId}) — speed: active, session: ${this.sessionId}`)
  }

  /** Call when a room's page closes. If another room was opened above it, that one is still followed. */
  exitChat(roomId: string): void {
    if (this.visit?.roomId !== roomId) return
    this.leave()
    void this.unregisterSession()
    log(`[ChatPolling] exitChat() — room ${roomId} → off`)
  }

  private leave(): void {
    clearTimeout(this.visit?.timer)
    this.visit?.reading?.abort()
    this.visit?.end.abort()
    this.visit = undefined
    if (!this.ended.aborted) this.store.set(lostCell, false)
  }

  /** Call when the user writes: an answer may come soon, so the room is read more often. */
  onUserActivity(): void {
    const { visit } = this
    if (!visit) return
    visit.lastActivityAt = Date.now()
    if (visit.speed === 'idle') this.changeSpeed(visit, 'active')
  }

  /**
   * Call when the booking that the two talk about has changed. The phone that changed it writes a notice into the room
   * right after that, so the room is read soon. If it is being read just now, the next reading brings the notice.
   */
  expectNotice(): void {
    const { visit } = this
    if (!visit) return
    this.onUserActivity()
    if (!visit.timer) return
    clearTimeout(visit.timer)
    visit.timer = setTimeout(() => this.tick(visit), noticeAfter)
  }

  /** The page is shown again, or the network is back: the user waits for news, so the room is read at once. */
  private wake(visit: Visit): void {
    if (globalThis.document?.hidden) return
    this.onUserActivity()
    this.tick(visit)
  }

  /** Call when the backend was just reached: after failures the next reading might be two minutes away. */
  readNow(): void {
    if (this.visit && !globalThis.document?.hidden) void this.read(this.visit)
  }

  private changeSpeed(visit: Visit, speed: Visit['speed']): void {
    visit.speed = speed
    if (visit.timer) this.scheduleNext(visit)
  }

  /** After failures the pauses grow. They vary at random, so that many phones don't ask at the same moment. */
  private scheduleNext(visit: Visit): void {
    clearTimeout(visit.timer)
    const pause = (visit.isRead ? pauses[visit.speed] : firstPause) * 2 ** Math.min(visit.failures, 3)
    visit.timer = setTimeout(() => this.tick(visit), pause * (0.8 + Math.random() * 0.4))
  }

  private tick(visit: Visit): void {
    if (globalThis.document?.hidden) return // `wake` starts it again
    if (visit.speed === 'active' && Date.now() - visit.lastActivityAt >= silence) visit.speed = 'idle'
    visit.ticks += 1
    if (visit.ticks % heartbeatEvery === 0) void this.heartbeat(visit)
    void this.read(visit)
  }

  private async read(visit: Visit): Promise<void> {
    const { roomId } = visit
    clearTimeout(visit.timer)
    visit.timer = undefined
    visit.reading?.abort()
    const reading = new AbortController()
    visit.reading = reading
    try {
      await this.chat.fetchNewMessages(roomId, reading.signal)
      visit.isRead = true
      visit.failures = 0
    } catch (error) {
      if (reading.signal.aborted) return
      visit.failures += 1
      log(
        `[ChatPolling] _fetchNewMessages failed for room ${roomId} (failures: ${visit.failures}): ${errorText(error)}`,
      )
    }
    if (reading.signal.aborted) return
    this.store.set(lostCell, visit.failures >= failuresUntilLost)
    this.scheduleNext(visit)
  }

  /**
   * Tells the backend that the room is still open here. If it doesn't know this session, the session is registered
   * again.
   */
  private async heartbeat(visit: Visit): Promise<void> {
    const isKnown = await attempt('[ChatPolling] Heartbeat failed: ', async () => {
      const session = { p_session_id: this.sessionId, p_room_id: visit.roomId }
      const { data, error } = await this.client.rpc('heartbeat_chat_session', session)
      if (error) throw error
      return data === true
    })
    if (visit.end.signal.aborted) return
    // The session had been registered, only the answer was lost.
    if (isKnown && visit.speed === 'ghost') this.changeSpeed(visit, 'active')
    if (isKnown !== false) return
    this.changeSpeed(visit, 'ghost')
    if ((await this.register(visit)) && visit.speed === 'ghost') this.changeSpeed(visit, 'active')
  }

  private register(visit: Visit): Promise<boolean | undefined> {
    return attempt('[ChatPolling] Session registration failed: ', async () => {
      const { error } = await this.client.rpc('register_chat_session', {
        p_user_id: this.store.get(currentUserIdCell),
        p_session_id: this.sessionId,
        p_room_id: visit.roomId,
      })
      if (error) throw error
      return true
    })
  }

  async unregisterSession(): Promise<void> {
    await attempt('[ChatPolling] Session unregistration failed: ', async () => {
      const { error } = await this.client.rpc('unregister_chat_session', { p_session_id: this.sessionId })
      if (error) throw error
    })
  }
}

export const chatPollingCell = atom(
  (get) => new ChatPolling(get(storeCell), get(clientCell), get(chatServiceCell), get(sessionEndCell)),
)
