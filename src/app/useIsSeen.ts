import { useSyncExternalStore } from 'react'
import { useIsVisible } from './navigation/layerContext.ts'

function watch(listen: () => void): () => void {
  document.addEventListener('visibilitychange', listen)
  return () => document.removeEventListener('visibilitychange', listen)
}

/** Whether the user sees this page: it is neither covered nor on another tab, and the app is not in the background. */
export function useIsSeen(): boolean {
  const isInFront = useSyncExternalStore(watch, () => !document.hidden)
  return useIsVisible() && isInFront
}
