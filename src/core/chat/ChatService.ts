import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { readRowsById } from '../backend/readRowsById.ts'
import { isDuplicate, isMissingTarget } from '../backend/refusals.ts'
import type { Row } from '../backend/row.ts'
import { clientCell, type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { AppError } from '../tools/AppError.ts'
import { errorText } from '../tools/attempt.ts'
import { elapsedSince } from '../tools/elapsedSince.ts'
import { log } from '../tools/log.ts'
import { parseDateTimeValue } from '../tools/values.ts'
import { ChatMessage, compareMessages } from './ChatMessage.ts'
import { ChatRoom } from './ChatRoom.ts'

/** A message that is to be sent. The backend adds the sender and the time. */
export interface NewMessage {
  /** Made when the user taps "send" and kept for further tries, so that nothing arrives twice. */
  readonly id?: string
  readonly text: string
  readonly type?: string
  readonly bookingId?: string | null
}

/**
 * The newest message that was read of a room. Its time stays the backend's text: a `Date` would lose the microseconds.
 */
interface Cursor {
  readonly timestamp: string
  readonly id: string
}

const heldCell = atom<ReadonlyMap<string, readonly ChatMessage[]>>(new Map())
/** The messages that the app holds of each room, oldest first. A room that was not opened yet has none. */
export const heldMessagesCell = atom((get) => get(heldCell))

const readCell = atom<ReadonlySet<string>>(new Set<string>())
/** The rooms whose messages have been read, even if there were none. */
export const readRoomsCell = atom((get) => get(readCell))

/** The backend keeps at most so many ordinary messages of a room, besides booking requests. The app does the same. */
const ordinaryLimit = 15
const readLimit = 100

/** How many rooms are listed. */
export const roomLimit = 20
/** After this time a room is read whole, to learn what was edited or removed. In between only new messages are read. */
const wholeEvery = 60_000

export class ChatService {
  private readonly cursors = new Map<string, Cursor>()
  private readonly wholeAt = new Map<string, number>()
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

  /** Rooms by their ids. Those that are gone are missing. */
  async getRooms(ids: readonly string[]): Promise<ChatRoom[]> {
    return ids.length ? (await readRowsById(this.client, 'chat_rooms', ids)).map(ChatRoom.fromJson) : []
  }

  async getRoom(id: string): Promise<ChatRoom | undefined> {
    return (await this.getRooms([id]))[0]
  }

  /**
   * Finds the room of two people about a house, whichever of them began it, or makes one. Without a house it is their
   * latest room.
   */
  async getOrCreateRoom(guestId: string, ownerId: string, houseId?: string | null): Promise<ChatRoom> {
    const found = await this.findRoom(guestId, ownerId, houseId)
    if (found) return found

    const { data, error } = await this.client
      .from('chat_rooms')
      .insert({ guest_id: guestId, owner_id: ownerId, house_id: houseId })
      .select('*')
      .single<Row>()
    if (!error) {
      const room = ChatRoom.fromJson(data)
      log(`[ChatService] Room created: ${room.id} (guest=${guestId}, owner=${ownerId}, house=${houseId})`)
      return room
    }
    if (isMissingTarget(error)) throw new AppError('هذا الإعلان لم يعد متاحاً')
    // The other side may have made the room at the same moment.
    const theirs = isDuplicate(error) && (await this.findRoom(guestId, ownerId, houseId))
    if (!theirs) throw error
    return theirs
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

  /** Removes the room with its messages, for both. A room that is gone already counts as removed. */
  async deleteRoom(id: string): Promise<void> {
    try {
      const { data, error } = await this.client.from('chat_rooms').delete().eq('id', id).select('id')
      if (error) throw error
      if (!data.length && (await this.getRoom(id))) throw new Error(`The room ${id} was not deleted`)
    } catch (error) {
      log(`ChatService: deleteRoom failed: ${errorText(error)}`)
      throw error
    }
    log(`ChatService: Room ${id} deleted by user ${this.store.get(currentUserIdCell)}`)
    this.forget(id)
  }

  private forget(roomId: string): void {
    this.cursors.delete(roomId)
    this.wholeAt.delete(roomId)
    if (this.ended.aborted) return
    this.store.set(heldCell, (rooms) => new Map([...rooms].filter(([id]) => id !== roomId)))
    this.store.set(readCell, (rooms) => new Set([...rooms].filter((id) => id !== roomId)))
  }

  /** Sends a message, and returns it as stored. */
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

  /** The time of the newest message that was read of a room, even if that message was deleted since. */
  newestReadAt = (roomId: string): Date | null => parseDateTimeValue(this.cursors.get(roomId)?.timestamp)

  /** Reads what was written in a room since the last time, and the room whole once a minute. */
  async fetchNewMessages(roomId: string, left?: AbortSignal): Promise<void> {
    const cursor = elapsedSince(this.wholeAt.get(roomId) ?? 0) < wholeEvery ? this.cursors.get(roomId) : undefined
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

    if (!cursor) this.wholeAt.set(roomId, Date.now())
    const [newest] = data
    if (newest) this.cursors.set(roomId, { timestamp: String(newest.timestamp), id: String(newest.id) })
    if (cursor && !newest) return
    const fetched = data.map(ChatMessage.fromJson)
    // Messages that came while the room was read, such as the user's own, are missing in the answer: they are kept.
    this.hold(roomId, (held) =>
      cursor ? [...held, ...fetched] : [...fetched, ...held.filter((message) => !heldBefore.includes(message))],
    )
    if (!cursor && !this.ended.aborted) this.store.set(readCell, (rooms) => new Set([...rooms, roomId]))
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

  /** Deletes a message. One that is gone already counts as deleted. Raises when the message is still there. */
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

  /** Call when the guest has arrived: the booking request in the chat is then removed. */
  async deleteBookingRequestMessage(bookingId: string): Promise<void> {
    const { error } = await this.client
      .from('chat_messages')
      .delete()
      .eq('booking_id', bookingId)
      .eq('type', 'booking_request')
    if (error) throw error
    log(`ChatService: Deleted booking_request message for booking ${bookingId}`)
    const isRequest = (message: ChatMessage) => message.type === 'booking_request' && message.bookingId === bookingId
    for (const [roomId, messages] of this.store.get(heldCell)) {
      if (messages.some(isRequest)) this.hold(roomId, (held) => held.filter((message) => !isRequest(message)))
    }
  }

  private messagesOf(roomId: string): readonly ChatMessage[] {
    return this.store.get(heldCell).get(roomId) ?? []
  }

  /** Replaces a message in every room that holds it. */
  private change(messageId: string, replace: (message: ChatMessage) => ChatMessage[]): void {
    for (const [roomId, messages] of this.store.get(heldCell)) {
      if (!messages.some(({ id }) => id === messageId)) continue
      this.hold(roomId, (held) => held.flatMap((message) => (message.id === messageId ? replace(message) : [message])))
    }
  }

  /** Changes the messages that the app holds of a room. Of several with the same id the last one counts. */
  private hold(roomId: string, next: (held: readonly ChatMessage[]) => readonly ChatMessage[]): void {
    if (this.ended.aborted) return
    const byId = new Map(next(this.messagesOf(roomId)).map((message) => [message.id, message]))
    for (const id of this.removed) byId.delete(id)
    const messages = [...byId.values()].sort(compareMessages)
    const ordinary = messages.filter(({ type }) => type !== 'booking_request')
    const surplus = new Set(ordinary.slice(0, -ordinaryLimit))
    const kept = messages.filter((message) => !surplus.has(message))
    this.store.set(heldCell, (rooms) => new Map(rooms).set(roomId, kept))
  }
}

export const chatServiceCell = atom((get) => new ChatService(get(storeCell), get(clientCell), get(sessionEndCell)))
