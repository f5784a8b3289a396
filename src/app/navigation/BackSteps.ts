import { backGesture } from './backGesture.ts'

/** Takes a step back within a page, or leaves the gesture to the next one by answering false. */
export type BackStep = () => boolean

/** The steps back that a page, or a tab of the shell, can take before it is closed. */
export class BackSteps {
  private readonly steps: BackStep[] = []

  get isEmpty(): boolean {
    return this.steps.length === 0
  }

  add(step: BackStep): () => void {
    this.steps.push(step)
    backGesture.settle()
    return () => {
      this.steps.splice(this.steps.indexOf(step), 1)
      backGesture.settle()
    }
  }

  /** Asks the latest first. */
  take(): boolean {
    return this.steps.toReversed().some((step) => step())
  }
}
