import { useSyncExternalStore } from 'react'
import { useIsVisible } from './navigation/layerContext.ts'

function watch(listen: () => void): () => void {
  document.addEventListener('visibilitychange', listen)
  return () => document.removeEventListener('visibilitychange', listen)
}

/** Whether this page lies before the user: neither covered nor on another tab, and the app not in the background. */
export function useIsSeen(): boolean {
  const isInFront = useSyncExternalStore(watch, () => !document.hidden)
  return useIsVisible() && isInFront
}
