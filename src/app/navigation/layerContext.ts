import { createContext, use, useEffect, useEffectEvent } from 'react'
import type { BackStep, BackSteps } from './BackSteps.ts'

export interface LayerSurroundings {
  readonly backSteps: BackSteps
  /** Closes the page, sheet or dialog that this is drawn in, whatever else has been opened since. */
  readonly close: (result?: unknown) => void
  /** Replaces the parameters with which the page is opened after a reload. Tabs have no such function. */
  readonly keepParameters?: (parameters: object) => void
  /** False while another page covers this one, or another tab is shown. */
  readonly isVisible: boolean
}

export const LayerContext = createContext<LayerSurroundings | null>(null)

export function useLayer(): LayerSurroundings {
  const layer = use(LayerContext)
  if (!layer) throw new Error('This view is drawn outside of any page')
  return layer
}

/**
 * Closes the page, sheet or dialog around this view, and returns the result to its opener. Unlike `closeTopRoute` it
 * never closes another page that was opened in the meantime.
 */
export const useClose = () => useLayer().close

/** Whether the user sees this page. Camera and compass rest while it is false. */
export const useIsVisible = () => useLayer().isVisible

/**
 * Lets the page or sheet around this view take the back gesture itself: to go back in a form, close a panel, or ask
 * about unsaved data. `step` returns whether it has taken the gesture. Only a visible page is asked, the latest step
 * first.
 */
export function useBackStep(step: BackStep, { isLastResort = false } = {}): void {
  const { backSteps } = useLayer()
  const latest = useEffectEvent(step)
  useEffect(() => backSteps.add(() => latest(), isLastResort), [backSteps, isLastResort])
}
