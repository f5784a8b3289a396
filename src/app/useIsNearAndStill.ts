import { type RefObject, useEffect, useState } from 'react'

const stillFor = 200

/**
 * True once the view is near the screen and the page has stopped moving; then it stays true. For views that are costly
 * to create and must not disturb the scrolling.
 */
export function useIsNearAndStill(view: RefObject<Element | null>): boolean {
  const [isDue, setIsDue] = useState(false)
  useEffect(() => {
    if (isDue || !view.current) return
    let isNear = false
    let timer: ReturnType<typeof setTimeout> | undefined
    const wait = () => {
      clearTimeout(timer)
      if (isNear) timer = setTimeout(() => setIsDue(true), stillFor)
    }
    const observer = new IntersectionObserver(
      ([entry]) => {
        isNear = entry?.isIntersecting ?? false
        wait()
      },
      { rootMargin: '200px' },
    )
    observer.observe(view.current)
    document.addEventListener('scroll', wait, { capture: true, passive: true })
    return () => {
      clearTimeout(timer)
      observer.disconnect()
      document.removeEventListener('scroll', wait, { capture: true })
    }
  }, [isDue, view])
  return isDue
}
