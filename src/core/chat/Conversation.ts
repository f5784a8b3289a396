import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import type { Reading } from '../backend/Known.ts'
import { isRefusal } from '../backend/refusals.ts'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { keptForms } from '../device/keptForms.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { AppError } from '../tools/AppError.ts'
import { blockControllerCell } from './BlockController.ts'
import { chatControllerCell } from './ChatController.ts'
import type { ChatRoom } from './ChatRoom.ts'
import { chatServiceCell, heldMessagesCell } from './ChatService.ts'
import { type Draft, joined, noDraft, takeBack, textsOf, type UnsentText, withoutArrived } from './unsentTexts.ts'

interface Parties {
  readonly guestId: string
  readonly ownerId: string
  readonly houseId?: string | null
}

interface ConversationState {
  /** Whether its room has been looked for. */
  readonly reading: Reading
  /** None while there is no room: the first text makes it. */
  readonly roomId?: string
  readonly draft: Draft
  /** Texts under way, oldest first. */
  readonly waiting: readonly UnsentText[]
}

/** A lost answer often means a network that is back in a moment. */
const secondTryAfter = 1500

const noRight = '42501'
const isForbidden = (error: unknown) => isRefusal(error) && (error as { code: string }).code === noRight

/**
 * What the signed-in user writes to somebody about a house. It belongs to no page: texts go on their way when the user
 * has left, one after the other, and what could not be sent stands in the box when he comes back, also after a reload.
 */
export class Conversation {
  readonly stateCell = atom<ConversationState>({ reading: 'awaited', draft: noDraft, waiting: [] })
  private readonly form: string
  private isStarted = false
  private opening: Promise<void> | undefined
  private delivery: Promise<void> | undefined

  constructor(
    private readonly store: Store,
    private readonly parties: Parties,
    private readonly ended: AbortSignal,
  ) {
    const { guestId, ownerId, houseId } = parties
    this.form = ['chat', guestId, ownerId, houseId ?? ''].join(' ')
  }

  /** What a reload of the page has cut off goes back into the box. */
  private async start(): Promise<void> {
    const stop = this.store.sub(heldMessagesCell, () => this.dropArrived())
    this.ended.addEventListener('abort', stop)
    const { draft = noDraft, waiting = [] } = (await keptForms.read(this.form)) as Partial<ConversationState>
    const cutOff = takeBack(draft, waiting)
    if (cutOff.text) this.change((state) => ({ draft: joined(cutOff, state.draft) }))
    this.dropArrived()
  }

  private get state(): ConversationState {
    return this.store.get(this.stateCell)
  }

  private change(step: (state: ConversationState) => Partial<ConversationState>): void {
    if (this.ended.aborted) return
    const changed = step(this.state)
    this.store.set(this.stateCell, { ...this.state, ...changed })
    if (!changed.draft && !changed.waiting) return
    const { draft, waiting } = this.state
    if (draft.text || waiting.length) void keptForms.write(this.form, { draft, waiting })
    else void keptForms.forget(this.form)
  }

  /** An answer was lost, but the text had got through. */
  private dropArrived(): void {
    const { roomId, draft } = this.state
    const held = this.store.get(heldMessagesCell).get(roomId ?? '') ?? []
    const left = withoutArrived(draft, (id) => held.some((message) => message.id === id))
    if (left !== draft) this.change(() => ({ draft: left }))
  }

  /** Finds the room, by its id where that is known, else makes it. Raises when nobody could be asked. */
  open(roomId?: string): Promise<void> {
    if (!this.isStarted) {
      this.isStarted = true
      void this.start()
    }
    this.opening ??= this.findOrMakeRoom(roomId ?? this.state.roomId).finally(() => {
      this.opening = undefined
    })
    return this.opening
  }

  private async findOrMakeRoom(roomId?: string): Promise<void> {
    // What is in the list shows at once.
    if (roomId) this.change(() => ({ roomId }))
    try {
      const chats = this.store.get(chatControllerCell)
      const room = roomId ? await chats.findRoom(roomId) : await this.makeRoom()
      this.change(() => ({ reading: 'done', roomId: room?.id }))
    } catch (error) {
      // A block keeps it from being opened: its banner says so.
      this.change(() => ({ reading: isForbidden(error) ? 'done' : 'failed' }))
      if (!isForbidden(error)) throw error
    }
  }

  private makeRoom(): Promise<ChatRoom> {
    const { guestId, ownerId, houseId } = this.parties
    return this.store.get(chatControllerCell).getOrCreateChat(guestId, ownerId, houseId)
  }

  type(text: string): void {
    this.change(({ draft }) => ({ draft: { ...draft, text } }))
  }

  /** Sends what stands in the box. Raises when it could not be sent: then it is back there. */
  async send(): Promise<void> {
    this.change(({ draft, waiting }) => ({ draft: noDraft, waiting: [...waiting, ...textsOf(draft)] }))
    this.delivery ??= this.deliver().finally(() => {
      this.delivery = undefined
    })
    await this.delivery
  }

  private async deliver(): Promise<void> {
    for (;;) {
      const [next] = this.state.waiting
      if (!next || this.ended.aborted) return
      try {
        await this.deliverOne(next).catch(async (error) => {
          if (isRefusal(error) || error instanceof AppError) throw error
          await new Promise((resolve) => setTimeout(resolve, secondTryAfter))
          await this.deliverOne(next)
        })
      } catch (error) {
        this.change(({ draft, waiting }) => ({ draft: takeBack(draft, waiting), waiting: [] }))
        throw error
      }
      this.change(({ waiting }) => ({ waiting: waiting.slice(1) }))
    }
  }

  private async deliverOne({ id, text }: UnsentText): Promise<void> {
    await this.opening?.catch(() => undefined)
    const chats = this.store.get(chatControllerCell)
    try {
      await chats.sendChatMessage(this.state.roomId ?? (await this.openAnew()), text, id)
    } catch (error) {
      if (!isForbidden(error)) throw error
      await this.checkBlocks()
      const { roomId } = this.state
      if (roomId && (await this.store.get(chatServiceCell).getRoom(roomId))) throw error
      // The other has deleted the conversation.
      await chats.sendChatMessage(await this.openAnew(), text, id)
    }
  }

  private async openAnew(): Promise<string> {
    const { id } = await this.makeRoom()
    this.change(() => ({ reading: 'done', roomId: id }))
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
    return new Conversation(get(storeCell), { guestId, ownerId, houseId }, get(sessionEndCell))
  }),
)

/** The conversation of two people about a house, once for each session. */
export const conversationCell = ({ guestId, ownerId, houseId }: Parties) =>
  familyCell([guestId, ownerId, houseId ?? ''].join(' '))
