import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import { failureText, isForUser } from '../backend/failureText.ts'
import type { Reading } from '../backend/Known.ts'
import { isRefusal } from '../backend/refusals.ts'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { AppError } from '../tools/AppError.ts'
import { blockControllerCell } from './BlockController.ts'
import { chatControllerCell } from './ChatController.ts'
import type { ChatRoom } from './ChatRoom.ts'
import { chatServiceCell, heldMessagesCell } from './ChatService.ts'
import { Outbox } from './Outbox.ts'
import type { UnsentText } from './unsentTexts.ts'

export interface Parties {
  readonly guestId: string
  readonly ownerId: string
  readonly houseId?: string | null
}

interface ConversationState {
  /** How the search for the room ended. */
  readonly reading: Reading
  /** Missing while there is no room: the first text makes it. */
  readonly roomId?: string
  /** Why the room could not be opened, in words for the user. */
  readonly failure?: string
  /** True if another try would fail in the same way. */
  readonly isHopeless?: boolean
}

const isForbidden = (error: unknown) => isRefusal(error) && error.code === '42501'

/** The signed-in user's conversation with somebody about a house. It exists even before there is a chat room. */
class Conversation {
  readonly stateCell = atom<ConversationState>({ reading: 'awaited' })
  readonly outbox: Outbox
  private isFollowing = false
  private opening: Promise<void> | undefined

  constructor(
    private readonly store: Store,
    private readonly parties: Parties,
    private readonly ended: AbortSignal,
  ) {
    const form = ['chat', parties.guestId, parties.ownerId, parties.houseId ?? ''].join(' ')
    this.outbox = new Outbox(store, form, (text) => this.deliver(text), ended)
  }

  private get roomId(): string | undefined {
    return this.store.get(this.stateCell).roomId
  }

  private publish(state: ConversationState): void {
    if (this.ended.aborted) return
    this.store.set(this.stateCell, state)
    this.dropArrived()
  }

  private dropArrived(): void {
    const held = this.store.get(heldMessagesCell).get(this.roomId ?? '') ?? []
    this.outbox.dropArrived((id) => held.some((message) => message.id === id))
  }

  /**
   * Finds the room by its id, or makes one where there is no id. Raises when that fails, unless a block is the reason.
   */
  open(roomId?: string): Promise<void> {
    this.follow()
    this.opening ??= this.findOrMakeRoom(roomId ?? this.roomId).finally(() => {
      this.opening = undefined
    })
    return this.opening
  }

  private follow(): void {
    if (this.isFollowing) return
    this.isFollowing = true
    void this.outbox.start().then(() => this.dropArrived())
    const stop = this.store.sub(heldMessagesCell, () => this.dropArrived())
    this.ended.addEventListener('abort', stop)
  }

  private async findOrMakeRoom(roomId?: string): Promise<void> {
    // A room from the list shows at once.
    if (roomId) this.publish({ reading: 'awaited', roomId })
    try {
      const room = roomId ? await this.store.get(chatControllerCell).findRoom(roomId) : await this.makeRoom()
      this.publish({ reading: 'done', roomId: room?.id })
    } catch (error) {
      // A block prevents the room from being opened; the page says so in a banner.
      if (isForbidden(error)) return this.publish({ reading: 'done', roomId })
      this.publish({ reading: 'failed', roomId, failure: failureText(error), isHopeless: isForUser(error) })
      throw error
    }
  }

  private makeRoom(): Promise<ChatRoom> {
    const { guestId, ownerId, houseId } = this.parties
    return this.store.get(chatControllerCell).getOrCreateChat(guestId, ownerId, houseId)
  }

  private async deliver({ id, text }: UnsentText): Promise<void> {
    await this.opening?.catch(() => undefined)
    const chats = this.store.get(chatControllerCell)
    try {
      await chats.sendChatMessage(this.roomId ?? (await this.openAnew()), text, id)
    } catch (error) {
      if (!isForbidden(error)) throw error
      await this.checkBlocks()
      if (this.roomId && (await this.store.get(chatServiceCell).getRoom(this.roomId))) throw error
      // The other side has deleted the conversation.
      await chats.sendChatMessage(await this.openAnew(), text, id)
    }
  }

  private async openAnew(): Promise<string> {
    const { id } = await this.makeRoom()
    this.publish({ reading: 'done', roomId: id })
    return id
  }

  private async checkBlocks(): Promise<void> {
    const { guestId, ownerId } = this.parties
    const otherId = this.store.get(currentUserIdCell) === guestId ? ownerId : guestId
    const { iBlockedThem, theyBlockedMe } = await this.store.get(blockControllerCell).refresh(otherId)
    if (theyBlockedMe) throw new AppError('لا يمكنك إرسال رسالة — تم حظرك من قبل هذا المستخدم')
    if (iBlockedThem) throw new AppError('لا يمكنك إرسال رسالة — لقد حظرت هذا المستخدم')
  }
}

const familyCell = atomFamily((key: string) =>
  atom((get) => {
    const [guestId = '', ownerId = '', houseId] = key.split(' ')
    return new Conversation(get(storeCell), { guestId, ownerId, houseId: houseId || null }, get(sessionEndCell))
  }),
)

/** The conversation of two people about a house, the same one for the whole session. */
export const conversationCell = ({ guestId, ownerId, houseId }: Parties) =>
  familyCell([guestId, ownerId, houseId ?? ''].join(' '))
