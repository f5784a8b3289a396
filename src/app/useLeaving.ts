import { useEffect, useRef } from 'react'

/**
 * Runs a step when the user has left this page; a reload doesn't count. The returned function tells whether the user
 * has left.
 */
export function useLeaving(step: () => void): () => boolean {
  const latest = useRef(step)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const left = useRef(false)
  useEffect(() => {
    latest.current = step
  })
  useEffect(() => {
    // In development React runs every effect twice.
    clearTimeout(timer.current)
    left.current = false
    return () => {
      left.current = true
      timer.current = setTimeout(() => latest.current())
    }
  }, [])
  return () => left.current
}
