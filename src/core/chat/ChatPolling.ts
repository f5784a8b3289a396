import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { onReconnect } from '../backend/onReconnect.ts'
import { clientCell, type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { backendClock } from '../device/backendClock.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { parseDateTimeValue } from '../tools/values.ts'
import { type ChatService, chatServiceCell } from './ChatService.ts'

/** "idle": the user has been silent for a while; "ghost": the backend does not know that he has the room open. */
export type PollingSpeed = 'off' | 'active' | 'idle' | 'ghost'

const pauses = { active: 8000, idle: 15_000, ghost: 30_000 }
const silence = 30_000
const heartbeatEvery = 3
const failuresUntilLost = 3

/** One stay in a room: what belongs to it ends with it. */
interface Visit {
  readonly roomId: string
  readonly end: AbortController
  speed: keyof typeof pauses
  lastActivityAt: number
  ticks: number
  failures: number
  timer?: ReturnType<typeof setTimeout>
  /** The latest reading; a newer one gives up the one before, whose answer may never come. */
  reading?: AbortController
}

const lostCell = atom(false)
/** The open room cannot be reached: three readings in a row have failed. */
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
    const visit: Visit = { roomId, end, speed: 'active', lastActivityAt: Date.now(), ticks: 0, failures: 0 }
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

  /** The room's page is gone. Another one may have been opened above it before. */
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

  /** The user has written something: an answer may come soon. */
  onUserActivity(): void {
    const { visit } = this
    if (!visit) return
    visit.lastActivityAt = Date.now()
    if (visit.speed === 'idle') this.changeSpeed(visit, 'active')
  }

  /** The page is shown again, or the network is back: whoever looks at the room waits for what is new. */
  private wake(visit: Visit): void {
    if (globalThis.document?.hidden) return
    this.onUserActivity()
    this.tick(visit)
  }

  /** The backend was reached just now: after failures the next reading would be up to two minutes away. */
  readNow(): void {
    if (this.visit && !globalThis.document?.hidden) void this.read(this.visit)
  }

  private changeSpeed(visit: Visit, speed: Visit['speed']): void {
    visit.speed = speed
    if (visit.timer) this.scheduleNext(visit)
  }

  /** After failures the pauses grow; chance keeps many phones from asking in step. */
  private scheduleNext(visit: Visit): void {
    clearTimeout(visit.timer)
    const pause = pauses[visit.speed] * 2 ** Math.min(visit.failures, 3)
    visit.timer = setTimeout(() => this.tick(visit), pause * (0.8 + Math.random() * 0.4))
  }

  private tick(visit: Visit): void {
    if (globalThis.document?.hidden) return // `wake` goes on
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

  /** A session that the backend does not know is made known again. */
  private async heartbeat(visit: Visit): Promise<void> {
    const isKnown = await attempt('[ChatPolling] Heartbeat failed: ', async () => {
      const session = { p_session_id: this.sessionId, p_room_id: visit.roomId }
      const { data, error } = await this.client.rpc('heartbeat_chat_session', session)
      if (error) throw error
      return data === true
    })
    if (visit.end.signal.aborted) return
    // Its registration had arrived, only the answer was lost.
    if (isKnown && visit.speed === 'ghost') this.changeSpeed(visit, 'active')
    if (isKnown !== false) return
    this.changeSpeed(visit, 'ghost')
    if ((await this.register(visit)) && visit.speed === 'ghost') this.changeSpeed(visit, 'active')
  }

  private register(visit: Visit): Promise<boolean | undefined> {
    return attempt('[ChatPolling] Session registration failed: ', async () => {
      const { data, error } = await this.client.rpc('register_chat_session', {
        p_user_id: this.store.get(currentUserIdCell),
        p_session_id: this.sessionId,
        p_room_id: visit.roomId,
      })
      if (error) throw error
      const time = parseDateTimeValue(data)
      if (time && backendClock.learn(time) && !visit.end.signal.aborted) {
        this.chat.outdate()
        this.readNow()
      }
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
