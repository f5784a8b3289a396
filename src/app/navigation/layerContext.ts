import { createContext, use, useEffect, useEffectEvent } from 'react'
import type { BackStep, BackSteps } from './BackSteps.ts'

export interface LayerSurroundings {
  readonly backSteps: BackSteps
  /** Closes the page, sheet or dialog that this is drawn in, whatever else has been opened since. */
  readonly close: (result?: unknown) => void
  /** What a page is opened with after a reload, when that is no longer what it was opened with. Tabs have none. */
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
 * Closes the page, sheet or dialog around this view, and hands the result to whoever opened it. Unlike
 * `closeTopRoute` it never meets a page that was opened or closed in the meantime.
 */
export const useClose = () => useLayer().close

/** Whether the user sees this page: the camera and the compass rest while he does not. */
export const useIsVisible = () => useLayer().isVisible

/**
 * Lets the page, or the sheet around this view, take a step back itself when the back gesture comes: a step of a form,
 * an open panel, a question about unsaved data. The step answers whether it has taken the gesture. Only a visible page
 * is asked, the latest step first.
 */
export function useBackStep(step: BackStep, { isLastResort = false } = {}): void {
  const { backSteps } = useLayer()
  const latest = useEffectEvent(step)
  useEffect(() => backSteps.add(() => latest(), isLastResort), [backSteps, isLastResort])
}
