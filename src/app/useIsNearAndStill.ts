import { type RefObject, useEffect, useState } from 'react'

const stillFor = 200

/**
 * True once the view has come near the screen and the page has stopped moving: for what is costly to make and must not
 * disturb the scrolling. It stays true.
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
