import { useEffect, useRef } from 'react'

/** Runs a step when the user has left this page; a reload doesn't count. */
export function useLeaving(step: () => void): void {
  const latest = useRef(step)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => {
    latest.current = step
  })
  useEffect(() => {
    // In development React runs every effect twice.
    clearTimeout(timer.current)
    return () => {
      timer.current = setTimeout(() => latest.current())
    }
  }, [])
}
