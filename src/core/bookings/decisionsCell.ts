import { atom } from 'jotai/vanilla'

/** What is being decided in this session. A decision goes by its kind and its booking, as "accept …". */
class Decisions {
  /** Those that were sent while nobody knows whether they arrived: their next try finishes them. */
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
