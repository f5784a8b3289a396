import { atom } from 'jotai/vanilla'
import { Known, type Reading } from '../backend/Known.ts'
import { needNetwork } from '../backend/needNetwork.ts'
import { onReconnect } from '../backend/onReconnect.ts'
import { clientCell, type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { every } from '../device/every.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { whileSignedIn } from '../people/whileSignedIn.ts'
import { errorText } from '../tools/attempt.ts'
import { elapsedSince } from '../tools/elapsedSince.ts'
import { log } from '../tools/log.ts'
import { Readings } from '../tools/Readings.ts'
import { chatPollingCell } from './ChatPolling.ts'
import type { ChatRoom } from './ChatRoom.ts'
import { type ChatService, chatServiceCell, heldMessagesCell, readRoomsCell, roomLimit } from './ChatService.ts'
import { lastViewedNotifierCell } from './LastViewedNotifier.ts'

const roomsCell = atom<readonly ChatRoom[]>([])
const readingCell = atom<Reading>('awaited')

const pause = 60_000
const freshFor = 30_000

/** Keeps the chat rooms of the signed-in user. */
export class ChatController {
  private readonly readings = new Readings()
  private readAt = Number.NEGATIVE_INFINITY

  constructor(
    private readonly store: Store,
    private readonly service: ChatService,
    private readonly ended: AbortSignal,
  ) {}

  /** Reads the rooms every minute and after each break of the connection, until the returned function is called. */
  follow(): () => void {
    return whileSignedIn(this.store, (userId) => {
      const read = () => void this.reloadRooms(userId)
      const ends = [every(pause, read, this.ended), onReconnect(this.store.get(clientCell), read)]
      return () => {
        for (const end of ends) end()
      }
    })
  }

  /** Reads the rooms unless that was done a moment ago, or is being done. */
  async refreshRooms(userId: string): Promise<void> {
    if (elapsedSince(this.readAt) >= freshFor) await this.reloadRooms(userId)
  }

  /** Reads the rooms. A failure keeps the known ones. */
  async reloadRooms(userId: string): Promise<void> {
    const isNews = this.readings.begin()
    if (userId) this.readAt = Date.now()
    try {
      needNetwork()
      const rooms = await this.service.loadRooms(userId)
      const older = await this.service.getRooms(olderOnes(this.store.get(roomsCell), rooms))
      if (this.ended.aborted || !isNews()) return
      this.store.set(readingCell, 'done')
      this.store.set(roomsCell, [...rooms, ...older])
    } catch (error) {
      log(`[ChatController.reloadRooms] Error: ${errorText(error)}`)
      this.readAt = Number.NEGATIVE_INFINITY
      if (!this.ended.aborted && isNews()) this.store.set(readingCell, 'failed')
    }
  }

  /** Finds or makes the room of two people about a house, and adds it to the list. Raises when that fails. */
  async getOrCreateChat(guestId: string, ownerId: string, houseId?: string | null): Promise<ChatRoom> {
    try {
      const room = await this.service.getOrCreateRoom(guestId, ownerId, houseId)
      this.keep(room)
      return room
    } catch (error) {
      log(`[ChatController.getOrCreateChat] Error: ${errorText(error)}`)
      throw error
    }
  }

  /** A room by its id, even if it is too old for the list. Returns `undefined` when it is gone. */
  async findRoom(roomId: string): Promise<ChatRoom | undefined> {
    const listed = this.store.get(roomsCell).find(({ id }) => id === roomId)
    if (listed) return listed
    const room = await this.service.getRoom(roomId)
    if (room) this.keep(room)
    return room
  }

  private keep(room: ChatRoom): void {
    if (this.ended.aborted) return
    this.readings.outdate()
    this.store.set(roomsCell, (known) => [room, ...known.filter(({ id }) => id !== room.id)])
    void this.reloadRooms(this.store.get(currentUserIdCell))
  }

  /** Removes a conversation for both. Raises when that fails; the room is then back in the list. */
  async deleteRoom(roomId: string): Promise<void> {
    this.readings.outdate()
    const before = this.store.get(roomsCell).filter(({ id }) => id === roomId)
    this.store.set(roomsCell, (known) => known.filter(({ id }) => id !== roomId))
    try {
      await this.service.deleteRoom(roomId)
    } catch (error) {
      // Without a network the next reading would not bring it back.
      if (!this.ended.aborted) {
        this.store.set(roomsCell, (known) => [...before, ...known.filter(({ id }) => id !== roomId)])
      }
      throw error
    } finally {
      this.readings.outdate()
      void this.reloadRooms(this.store.get(currentUserIdCell))
    }
  }

  /** Raises when the message was not sent. To try again, pass the same id. */
  async sendChatMessage(roomId: string, text: string, id?: string): Promise<void> {
    try {
      await this.service.sendMessage(roomId, { id, text })
    } catch (error) {
      log(`[ChatController.sendChatMessage] Error: ${errorText(error)}`)
      throw error
    }
    this.store.get(chatPollingCell).readNow()
    void this.reloadRooms(this.store.get(currentUserIdCell))
  }

  /**
   * Marks as seen what was read of the room so far. The time is that of its newest message, since the phone's clock may
   * be wrong, and messages that come from now on are not seen yet.
   */
  markRoomViewed(roomId: string): void {
    const newest = this.service.newestReadAt(roomId)
    if (newest) this.store.get(lastViewedNotifierCell).markViewed(roomId, +newest)
  }
}

/**
 * The known rooms that are missing in a full answer, which has only the newest. They stay in the list, since the user
 * has opened them.
 */
function olderOnes(known: readonly ChatRoom[], rooms: readonly ChatRoom[]): string[] {
  if (rooms.length < roomLimit) return []
  return known.filter((room) => !rooms.some(({ id }) => id === room.id)).map(({ id }) => id)
}

export const chatControllerCell = atom(
  (get) => new ChatController(get(storeCell), get(chatServiceCell), get(sessionEndCell)),
)

const followedRoomsCell = atom(
  (get) => get(roomsCell),
  (get) => get(chatControllerCell).follow(),
)
followedRoomsCell.onMount = (follow) => follow()

/** The user's rooms with the messages that the app holds. While this is watched, the rooms are kept up to date. */
export const chatRoomsCell = atom((get): ChatRoom[] => {
  const held = get(heldMessagesCell)
  const read = get(readRoomsCell)
  return get(followedRoomsCell).map((room) => ({
    ...room,
    messages: held.get(room.id) ?? room.messages,
    isRead: read.has(room.id),
  }))
})

/** The same, with how the last request for the rooms ended. */
export const knownRoomsCell = atom((get) => Known.list(get(chatRoomsCell), get(readingCell)))
