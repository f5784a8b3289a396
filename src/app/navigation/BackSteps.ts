import { backGesture } from './backGesture.ts'

/** Takes a step back within a page, or leaves the gesture to the next one by answering false. */
export type BackStep = () => boolean

/** The steps back that a page can take before it is closed. */
export class BackSteps {
  private readonly steps: BackStep[] = []
  private readonly lastResorts: BackStep[] = []
  private isComplete = false

  /** Whether there is one; nobody knows before the page is drawn. */
  get areThere(): boolean | undefined {
    return this.steps.length + this.lastResorts.length > 0 || (this.isComplete ? false : undefined)
  }

  /** The page is drawn, and has told its steps. */
  complete(): void {
    this.isComplete = true
    backGesture.settle()
  }

  /** The latest step is asked first; a last resort only when no other has taken the gesture. */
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

  /** The same without the last resorts, such as the question whether to leave the app. */
  takeWithin(): boolean {
    return this.steps.toReversed().some((step) => step())
  }
}
