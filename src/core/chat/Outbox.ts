import { atom } from 'jotai/vanilla'
import { needNetwork } from '../backend/needNetwork.ts'
import type { Store } from '../backend/session.ts'
import { tryTwice } from '../backend/tryTwice.ts'
import { keptForms } from '../device/keptForms.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { type Draft, joined, noDraft, takeBack, textsOf, type UnsentText, withoutArrived } from './unsentTexts.ts'

interface OutboxState {
  readonly draft: Draft
  /** Texts that are being sent, oldest first. */
  readonly waiting: readonly UnsentText[]
}

/**
 * The texts that the user writes in one conversation. They don't belong to a page: they are sent one after the other
 * even if the user leaves it. Texts that could not be sent are back in the text box later, also after a reload.
 */
export class Outbox {
  readonly stateCell = atom<OutboxState>({ draft: noDraft, waiting: [] })
  private isStarted = false
  private delivery: Promise<void> | undefined
  private hasArrived = (_id: string): boolean => false

  constructor(
    private readonly store: Store,
    /** The name under which the device keeps the texts. */
    private readonly form: string,
    /** Sends one text. When it is called again with the same text, the text must not arrive twice. */
    private readonly deliver: (text: UnsentText) => Promise<void>,
    private readonly ended: AbortSignal,
  ) {}

  private get userId(): string {
    return this.store.get(currentUserIdCell)
  }

  /** Reads what the device has kept. Texts that a reload kept from being sent go back into the box. */
  async start(): Promise<void> {
    if (this.isStarted) return
    this.isStarted = true
    const kept = await keptForms.read(this.userId, this.form)
    const { draft = noDraft, waiting = [] } = kept as Partial<OutboxState>
    const cutOff = takeBack(draft, waiting)
    if (cutOff.text) this.change((state) => ({ draft: joined(cutOff, state.draft) }))
  }

  private change(step: (state: OutboxState) => Partial<OutboxState>): void {
    if (this.ended.aborted) return
    const before = this.store.get(this.stateCell)
    const state = { ...before, ...step(before) }
    this.store.set(this.stateCell, state)
    if (state.draft.text || state.waiting.length) void keptForms.write(this.userId, this.form, state)
    else void keptForms.forget(this.userId, this.form)
  }

  /**
   * Call when the messages of the conversation have changed. Removes texts from the box that have arrived after all:
   * only the answer was lost.
   */
  dropArrived(hasArrived: (id: string) => boolean): void {
    this.hasArrived = hasArrived
    const { draft } = this.store.get(this.stateCell)
    const left = withoutArrived(draft, hasArrived)
    if (left !== draft) this.change(() => ({ draft: left }))
  }

  type(text: string): void {
    this.change(({ draft }) => ({ draft: { ...draft, text } }))
  }

  /** Sends what is in the box. Raises when that fails; the text is then back in the box. */
  async send(): Promise<void> {
    this.change(({ draft, waiting }) => ({ draft: noDraft, waiting: [...waiting, ...textsOf(draft)] }))
    this.delivery ??= this.deliverAll().finally(() => {
      this.delivery = undefined
    })
    await this.delivery
  }

  private async deliverAll(): Promise<void> {
    for (;;) {
      const [next] = this.store.get(this.stateCell).waiting
      if (!next || this.ended.aborted) return
      try {
        needNetwork()
        await tryTwice(() => this.deliver(next))
      } catch (error) {
        if (!this.hasArrived(next.id)) {
          this.change(({ draft, waiting }) => ({ draft: takeBack(draft, waiting), waiting: [] }))
          throw error
        }
      }
      this.change(({ waiting }) => ({ waiting: waiting.slice(1) }))
    }
  }
}
