import { type RefObject, useEffect, useEffectEvent } from 'react'

/**
 * Calls `onNear` when the end of a list comes into sight, or when the list doesn't fill the screen. `length` is the
 * present length of the list.
 */
export function useNearEnd(scroller: RefObject<HTMLElement | null>, length: number, onNear: () => void): void {
  const askWhenNear = useEffectEvent(() => {
    const view = scroller.current
    if (view && view.scrollHeight - view.scrollTop - view.clientHeight <= 200) onNear()
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: the list may still be too short with one more page of rows
  useEffect(() => askWhenNear(), [length])

  useEffect(() => {
    const view = scroller.current
    const listen = () => askWhenNear()
    view?.addEventListener('scroll', listen, { passive: true })
    return () => view?.removeEventListener('scroll', listen)
  }, [scroller])
}
