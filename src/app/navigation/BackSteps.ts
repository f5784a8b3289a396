import { backGesture } from './backGesture.ts'

/** A step back within a page. It returns false to leave the gesture to the next step. */
export type BackStep = () => boolean

/** The steps back that a page can take before it is closed. */
export class BackSteps {
  private readonly steps: BackStep[] = []
  private readonly lastResorts: BackStep[] = []
  private isComplete = false

  /** Whether the page has steps back; `undefined` until it is drawn. */
  get areThere(): boolean | undefined {
    return this.steps.length + this.lastResorts.length > 0 || (this.isComplete ? false : undefined)
  }

  /** Call when the page is drawn: it has added its steps by then. */
  complete(): void {
    this.isComplete = true
    backGesture.settle()
  }

  /**
   * Adds a step, and returns the function that removes it. The latest step is asked first, a last resort only when no
   * other step has taken the gesture.
   */
  add(step: BackStep, isLastResort = false): () => void {
    const steps = isLastResort ? this.lastResorts : this.steps
    steps.push(step)
    backGesture.settle()
    return () => {
      steps.splice(steps.indexOf(step), 1)
      backGesture.settle()
    }
  }

  take(): boolean {
    return this.takeWithin() || this.lastResorts.toReversed().some((step) => step())
  }

  /** Takes a step back, but no last resort, such as the question whether to leave the app. */
  takeWithin(): boolean {
    return this.steps.toReversed().some((step) => step())
  }
}
