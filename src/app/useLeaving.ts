import { useEffect, useRef } from 'react'

/** Runs a step once the user has left this page; a reload is no leaving. What it returns tells whether he has. */
export function useLeaving(step: () => void): () => boolean {
  const latest = useRef(step)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const left = useRef(false)
  useEffect(() => {
    latest.current = step
  })
  useEffect(() => {
    // In development React closes and opens everything once more.
    clearTimeout(timer.current)
    left.current = false
    return () => {
      left.current = true
      timer.current = setTimeout(() => latest.current())
    }
  }, [])
  return () => left.current
}
