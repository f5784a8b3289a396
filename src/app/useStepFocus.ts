import { type RefObject, useEffect, useRef } from 'react'

/**
 * Gives the focus to the step of a form that takes the place of another: the button that led there may be gone, and the
 * keyboard and the screen reader go on with the new step.
 */
export function useStepFocus(view: RefObject<HTMLElement | null>, step: string | number): void {
  const shown = useRef(step)
  useEffect(() => {
    if (shown.current === step) return
    shown.current = step
    view.current?.focus({ preventScroll: true })
  }, [view, step])
}
