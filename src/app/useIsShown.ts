import { useEffect, useRef } from 'react'

/** Whether the user still has this page, asked at any later time: after waiting for something he may have left it. */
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
