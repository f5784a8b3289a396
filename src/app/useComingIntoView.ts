import { useEffect, useEffectEvent } from 'react'
import { useIsVisible } from './navigation/layerContext.ts'

/**
 * Runs a step whenever the user comes to see this page: it was opened or uncovered, its tab is shown again, or the user
 * is back in the app. It runs again when the network returns, which a phone may find some minutes after it wakes.
 */
export function useComingIntoView(step: () => void): void {
  const isVisible = useIsVisible()
  const come = useEffectEvent(step)
  useEffect(() => {
    if (!isVisible) return
    const listen = () => {
      if (!document.hidden) come()
    }
    listen()
    document.addEventListener('visibilitychange', listen)
    addEventListener('online', listen)
    return () => {
      document.removeEventListener('visibilitychange', listen)
      removeEventListener('online', listen)
    }
  }, [isVisible])
}
