import { atom } from 'jotai/vanilla'

/**
 * The decisions that are being sent in this session. Each has a name made of its kind and the booking's id: "accept …".
 */
class Decisions {
  /** Decisions that got no answer, so nobody knows whether they arrived. The next try finishes them. */
  readonly unanswered = new Set<string>()
  private readonly running = new Map<string, Promise<boolean>>()

  /** A second tap gets the answer of the first. */
  once(decision: string, decide: () => Promise<boolean>): Promise<boolean> {
    const running = this.running.get(decision) ?? decide().finally(() => this.running.delete(decision))
    this.running.set(decision, running)
    return running
  }
}

export const decisionsCell = atom(() => new Decisions())
