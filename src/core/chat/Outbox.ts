import { atom } from 'jotai/vanilla'
import { needNetwork } from '../backend/needNetwork.ts'
import type { Store } from '../backend/session.ts'
import { tryTwice } from '../backend/tryTwice.ts'
import { keptForms } from '../device/keptForms.ts'
import { type Draft, joined, noDraft, takeBack, textsOf, type UnsentText, withoutArrived } from './unsentTexts.ts'

interface OutboxState {
  readonly draft: Draft
  /** Texts under way, oldest first. */
  readonly waiting: readonly UnsentText[]
}

/**
 * What the user writes in one conversation. It belongs to no page: texts go on their way when he has left, one after
 * the other, and what could not be sent stands in the box when he comes back, also after a reload.
 */
export class Outbox {
  readonly stateCell = atom<OutboxState>({ draft: noDraft, waiting: [] })
  private isStarted = false
  private delivery: Promise<void> | undefined

  constructor(
    private readonly store: Store,
    /** Under which the device keeps it. */
    private readonly form: string,
    /** Sends one text. Called again with the same one, it must not arrive twice. */
    private readonly deliver: (text: UnsentText) => Promise<void>,
    private readonly ended: AbortSignal,
  ) {}

  /** What a reload of the page has cut off goes back into the box. */
  async start(): Promise<void> {
    if (this.isStarted) return
    this.isStarted = true
    const { draft = noDraft, waiting = [] } = (await keptForms.read(this.form)) as Partial<OutboxState>
    const cutOff = takeBack(draft, waiting)
    if (cutOff.text) this.change((state) => ({ draft: joined(cutOff, state.draft) }))
  }

  private change(step: (state: OutboxState) => Partial<OutboxState>): void {
    if (this.ended.aborted) return
    const before = this.store.get(this.stateCell)
    const state = { ...before, ...step(before) }
    this.store.set(this.stateCell, state)
    if (state.draft.text || state.waiting.length) void keptForms.write(this.form, state)
    else void keptForms.forget(this.form)
  }

  /** An answer was lost, but the text had got through: it leaves the box. */
  dropArrived(hasArrived: (id: string) => boolean): void {
    const { draft } = this.store.get(this.stateCell)
    const left = withoutArrived(draft, hasArrived)
    if (left !== draft) this.change(() => ({ draft: left }))
  }

  type(text: string): void {
    this.change(({ draft }) => ({ draft: { ...draft, text } }))
  }

  /** Sends what stands in the box. Raises when it could not be sent: then it is back there. */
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
        this.change(({ draft, waiting }) => ({ draft: takeBack(draft, waiting), waiting: [] }))
        throw error
      }
      this.change(({ waiting }) => ({ waiting: waiting.slice(1) }))
    }
  }
}
