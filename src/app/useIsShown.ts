import { useEffect, useRef } from 'react'

/** Returns a function that tells whether this page is still there. Call it after a wait: the user may have left. */
export function useIsShown(): () => boolean {
  const isShown = useRef(false)
  useEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
    }
  }, [])
  return () => isShown.current
}
