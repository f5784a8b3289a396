import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { isDuplicate } from '../backend/refusals.ts'
import type { Row } from '../backend/row.ts'
import { clientCell, type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { ChatMessage, compareMessages, recentChatMessages } from './ChatMessage.ts'
import { ChatRoom } from './ChatRoom.ts'

/** What a sender says; who he is and when he said it the backend knows. */
export interface NewMessage {
  /** Made when the user taps "send" and kept for his next try, so that nothing arrives twice. */
  readonly id?: string
  readonly text: string
  readonly type?: string
  readonly bookingId?: string | null
}

/** The newest message that was read of a room. The time is the backend's own text: a date would lose its microseconds. */
interface Cursor {
  readonly timestamp: string
  readonly id: string
}

const heldCell = atom<ReadonlyMap<string, readonly ChatMessage[]>>(new Map())
/** The messages that the app holds of each room, oldest first. A room that was not opened yet has none. */
export const heldMessagesCell = atom((get) => get(heldCell))

/** The backend keeps so many ordinary messages of a room, besides the requests for bookings; the app does the same. */
const ordinaryLimit = 15
const readLimit = 100

/** So many rooms are listed. */
export const roomLimit = 20
/** After so long without a reading a room is read whole again, with what was edited or removed in it. */
const cursorLife = 300_000

export class ChatService {
  private readonly cursors = new Map<string, Cursor>()
  private readonly readAt = new Map<string, number>()
  private readonly removed = new Set<string>()

  constructor(
    private readonly store: Store,
    private readonly client: BackendClient,
    private readonly ended: AbortSignal,
  ) {}

  /** The user's 20 rooms in which something happened last. */
  async loadRooms(userId: string): Promise<ChatRoom[]> {
    if (!userId) return []
    const { data, error } = await this.client
      .from('chat_rooms')
      .select('*')
      .or(`guest_id.eq.${userId},owner_id.eq.${userId}`)
      .order('last_activity', { ascending: false, nullsFirst: false })
      .limit(roomLimit)
    if (error) throw error
    return data.map(ChatRoom.fromJson)
  }

  /** The room of two people about a house, whoever of them began it; without a house their latest one. */
  async getOrCreateRoom(
    guestId: string,
    ownerId: string,
    houseId?: string | null,
    houseTitle?: string | null,
  ): Promise<ChatRoom> {
    const found = await this.findRoom(guestId, ownerId, houseId)
    if (found) return this.withMessages(found)

    const { data, error } = await this.client
      .from('chat_rooms')
      .insert({ guest_id: guestId, owner_id: ownerId, house_id: houseId, house_title: houseTitle })
      .select('*')
      .single<Row>()
    if (!error) {
      const room = ChatRoom.fromJson(data)
      log(`[ChatService] Room created: ${room.id} (guest=${guestId}, owner=${ownerId}, house=${houseId})`)
      return room
    }
    // The other side may have been faster.
    const theirs = isDuplicate(error) && (await this.findRoom(guestId, ownerId, houseId))
    if (!theirs) throw error
    return this.withMessages(theirs)
  }

  private async findRoom(one: string, other: string, houseId?: string | null): Promise<ChatRoom | undefined> {
    let query = this.client
      .from('chat_rooms')
      .select('*')
      .or(`and(guest_id.eq.${one},owner_id.eq.${other}),and(guest_id.eq.${other},owner_id.eq.${one})`)
    if (houseId) query = query.eq('house_id', houseId)
    const { data, error } = await query.order('last_activity', { ascending: false, nullsFirst: false }).limit(1)
    if (error) throw error
    return data[0] && ChatRoom.fromJson(data[0])
  }

  /** Reads the room's messages when it has newer ones than the app. Without them the room is still good to write in. */
  private async withMessages(room: ChatRoom): Promise<ChatRoom> {
    const newest = this.messagesOf(room.id).at(-1)
    if (!newest || newest.timestamp < room.lastActivity) {
      await attempt('[ChatService] Messages were not read: ', () => this.fetchNewMessages(room.id))
    }
    return ChatRoom.withMessages(room, this.messagesOf(room.id))
  }

  /** Sends a message, and answers it as it arrived. */
  async sendMessage(roomId: string, message: NewMessage): Promise<ChatMessage> {
    const { id = crypto.randomUUID(), text, type = 'text', bookingId = null } = message
    const { data, error } = await this.client
      .from('chat_messages')
      .insert({ id, room_id: roomId, text, type, booking_id: bookingId })
      .select(ChatMessage.columns)
      .single<Row>()
    const row = error && isDuplicate(error) ? await this.findMessage(id) : data
    if (!row) throw error
    const sent = ChatMessage.fromJson(row)
    this.hold(roomId, (held) => [...held, sent])
    return sent
  }

  private async findMessage(id: string): Promise<Row | null> {
    const { data, error } = await this.client
      .from('chat_messages')
      .select(ChatMessage.columns)
      .eq('id', id)
      .maybeSingle<Row>()
    if (error) throw error
    return data
  }

  /** Reads what was written in a room since the last time, and the room whole when that is long ago. */
  async fetchNewMessages(roomId: string, left?: AbortSignal): Promise<void> {
    const age = Date.now() - (this.readAt.get(roomId) ?? Date.now())
    const isStale = age < 0 || age > cursorLife
    if (isStale) {
      const minutes = Math.trunc(age / 60_000)
      log(`[ChatPolling] Stale cursor for room ${roomId} (${minutes}min old) — clearing for full refresh`)
    }
    const cursor = isStale ? undefined : this.cursors.get(roomId)
    const heldBefore = this.messagesOf(roomId)

    let query = this.client.from('chat_messages').select(ChatMessage.columns).eq('room_id', roomId)
    if (cursor) {
      const { timestamp, id } = cursor
      query = query.or(`and(timestamp.eq."${timestamp}",id.gt.${id}),timestamp.gt."${timestamp}"`)
    }
    if (left) query = query.abortSignal(left)
    const { data, error } = await query
      .order('timestamp', { ascending: false })
      .order('id', { ascending: false })
      .limit(readLimit)
      .retry(false)
      .overrideTypes<Row[], { merge: false }>()
    if (error) throw error

    this.readAt.set(roomId, Date.now())
    const [newest] = data
    if (newest) this.cursors.set(roomId, { timestamp: String(newest.timestamp), id: String(newest.id) })
    const fetched = data.map(ChatMessage.fromJson)
    // What came while a whole room was read, such as the user's own message, is newer than the answer.
    this.hold(roomId, (held) =>
      cursor ? [...held, ...fetched] : [...fetched, ...held.filter((message) => !heldBefore.includes(message))],
    )
  }

  async editMessage(messageId: string, text: string): Promise<void> {
    const { data, error } = await this.client
      .from('chat_messages')
      .update({ text, is_edited: true })
      .eq('id', messageId)
      .select('id')
    const failure = error ?? (data.length ? undefined : new Error(`The message ${messageId} was not changed`))
    if (failure) {
      log(`ChatService: editMessage failed: ${errorText(failure)}`)
      throw failure
    }
    this.change(messageId, (message) => [{ ...message, text, isEdited: true }])
  }

  /** A message that is gone already counts as deleted; one that stays was refused. */
  async deleteMessage(messageId: string): Promise<void> {
    try {
      const { data, error } = await this.client.from('chat_messages').delete().eq('id', messageId).select('id')
      if (error) throw error
      if (!data.length && (await this.findMessage(messageId))) {
        throw new Error(`The message ${messageId} was not deleted: it is another's`)
      }
    } catch (error) {
      log(`ChatService: deleteMessage failed: ${errorText(error)}`)
      throw error
    }
    this.removed.add(messageId)
    this.change(messageId, () => [])
  }

  private messagesOf(roomId: string): readonly ChatMessage[] {
    return this.store.get(heldCell).get(roomId) ?? []
  }

  /** Puts something else in the place of a message, wherever it is held. */
  private change(messageId: string, replace: (message: ChatMessage) => ChatMessage[]): void {
    for (const [roomId, messages] of this.store.get(heldCell)) {
      if (!messages.some(({ id }) => id === messageId)) continue
      this.hold(roomId, (held) => held.flatMap((message) => (message.id === messageId ? replace(message) : [message])))
    }
  }

  /** Of messages with the same id the last one counts. */
  private hold(roomId: string, next: (held: readonly ChatMessage[]) => readonly ChatMessage[]): void {
    if (this.ended.aborted) return
    const byId = new Map(next(this.messagesOf(roomId)).map((message) => [message.id, message]))
    for (const id of this.removed) byId.delete(id)
    const messages = recentChatMessages([...byId.values()].sort(compareMessages))
    const ordinary = messages.filter(({ type }) => type !== 'booking_request')
    const surplus = new Set(ordinary.slice(0, -ordinaryLimit))
    const kept = messages.filter((message) => !surplus.has(message))
    this.store.set(heldCell, (rooms) => new Map(rooms).set(roomId, kept))
  }
}

export const chatServiceCell = atom((get) => new ChatService(get(storeCell), get(clientCell), get(sessionEndCell)))
