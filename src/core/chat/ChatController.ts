import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { every } from '../device/every.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { whileSignedIn } from '../people/whileSignedIn.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { Readings } from '../tools/Readings.ts'
import { ChatRoom } from './ChatRoom.ts'
import { type ChatService, chatServiceCell, heldMessagesCell, roomLimit } from './ChatService.ts'
import { lastViewedNotifierCell } from './LastViewedNotifier.ts'
import { viewMargin } from './unreadInRoom.ts'

const roomsCell = atom<readonly ChatRoom[]>([])

const pause = 60_000

/** The rooms in which the signed-in user talks with others. */
export class ChatController {
  private readonly readings = new Readings()

  constructor(
    private readonly store: Store,
    private readonly service: ChatService,
    private readonly ended: AbortSignal,
  ) {}

  /** Reads the rooms again every minute, until the returned function is called. */
  follow(): () => void {
    return whileSignedIn(this.store, (userId) => every(pause, () => void this.reloadRooms(userId), this.ended))
  }

  /** A failure keeps the rooms that are known. */
  async reloadRooms(userId: string): Promise<void> {
    const isNews = this.readings.begin()
    try {
      const rooms = await this.service.loadRooms(userId)
      if (this.ended.aborted || !isNews()) return
      this.store.set(roomsCell, (known) => [...rooms, ...olderOnes(known, rooms)])
    } catch (error) {
      log(`[ChatController.reloadRooms] Error: ${errorText(error)}`)
    }
  }

  /** The room of two people about a house, there to write in at once. None when it could not be opened. */
  async getOrCreateChat(
    guestId: string,
    ownerId: string,
    houseId?: string | null,
    houseTitle?: string | null,
  ): Promise<ChatRoom | undefined> {
    try {
      const room = await this.service.getOrCreateRoom(guestId, ownerId, houseId, houseTitle)
      if (this.ended.aborted) return undefined
      this.readings.outdate()
      this.store.set(roomsCell, (known) => [room, ...known.filter(({ id }) => id !== room.id)])
      void this.reloadRooms(this.store.get(currentUserIdCell))
      return room
    } catch (error) {
      log(`[ChatController.getOrCreateChat] Error: ${errorText(error)}`)
      return undefined
    }
  }

  /** Raises when the message was not sent. A next try of the same one names the same id. */
  async sendChatMessage(roomId: string, text: string, id?: string): Promise<void> {
    try {
      await this.service.sendMessage(roomId, { id, text })
    } catch (error) {
      log(`[ChatController.sendChatMessage] Error: ${errorText(error)}`)
      throw error
    }
    void this.reloadRooms(this.store.get(currentUserIdCell))
  }

  /** The user has the room before him. On a slow clock "now" may lie before its newest message. */
  markRoomViewed(roomId: string): void {
    const room = this.store.get(chatRoomsCell).find(({ id }) => id === roomId)
    const newest = Math.max(+(room?.lastActivity ?? 0), +(room?.messages.at(-1)?.timestamp ?? 0))
    this.store.get(lastViewedNotifierCell).markViewed(roomId, new Date(Math.max(Date.now(), newest + viewMargin)))
  }
}

/** A full answer ends with the newest ones: a room beyond them that the user has opened stays. */
function olderOnes(known: readonly ChatRoom[], rooms: readonly ChatRoom[]): ChatRoom[] {
  const oldest = rooms[roomLimit - 1]?.lastActivity
  if (!oldest) return []
  return known.filter((room) => room.lastActivity <= oldest && !rooms.some(({ id }) => id === room.id))
}

export const chatControllerCell = atom(
  (get) => new ChatController(get(storeCell), get(chatServiceCell), get(sessionEndCell)),
)

const followedRoomsCell = atom(
  (get) => get(roomsCell),
  (get) => get(chatControllerCell).follow(),
)
followedRoomsCell.onMount = (follow) => follow()

/** The user's rooms with the messages that the app holds. They keep up while somebody watches. */
export const chatRoomsCell = atom((get): ChatRoom[] => {
  const held = get(heldMessagesCell)
  return get(followedRoomsCell).map((room) => ChatRoom.withMessages(room, held.get(room.id) ?? []))
})
