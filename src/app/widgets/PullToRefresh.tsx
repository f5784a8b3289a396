import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import RefreshIcon from '~icons/ic/round-refresh'
import { attempt } from '../../core/tools/attempt.ts'
import styles from './PullToRefresh.module.css'

interface PullToRefreshProps {
  children: ReactNode
  /** The indicator turns until this has ended, with or without success. */
  onRefresh: () => Promise<unknown>
  /** The element that scrolls, for lists that draw only what is in sight. */
  scrollRef?: RefObject<HTMLDivElement | null>
  className?: string
}

/** How far the indicator can be pulled down, and from which distance on letting go refreshes. */
const longest = 110
const enough = 64

/** A scrolling page that refreshes when it is pulled down at its top. */
export function PullToRefresh({ children, onRefresh, scrollRef, className = '' }: PullToRefreshProps) {
  const ownRef = useRef<HTMLDivElement>(null)
  const scroller = scrollRef ?? ownRef
  const indicator = useRef<HTMLDivElement>(null)
  const [isRefreshing, setIsRefreshing] = useState(false)

  async function refreshNow(): Promise<void> {
    setIsRefreshing(true)
    await attempt('[PullToRefresh] failed: ', onRefresh)
    setIsRefreshing(false)
  }
  const refresh = useEffectEvent(refreshNow)

  useEffect(() => {
    if (!isRefreshing && scroller.current && indicator.current) {
      return followPull(scroller.current, indicator.current, refresh)
    }
  }, [isRefreshing, scroller])

  return (
    <div className={styles.frame}>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it, also when nothing in it can be used */}
      <div ref={scroller} className={`${styles.scroller} ${className}`} tabIndex={0}>
        <button
          type="button"
          className={styles.again}
          aria-label="تحديث"
          disabled={isRefreshing}
          onClick={() => refreshNow()}
        >
          <RefreshIcon width={22} height={22} />
        </button>
        {children}
      </div>
      <div ref={indicator} className={styles.indicator} data-refreshing={isRefreshing} role="status">
        {isRefreshing && <span className={styles.said}>جاري التحديث...</span>}
        <svg viewBox="0 0 24 24" width={24} height={24} aria-hidden="true">
          <circle cx={12} cy={12} r={9} pathLength={100} />
        </svg>
      </div>
    </div>
  )
}

/** Moves the indicator without React, since it changes with every frame. */
function followPull(scroller: HTMLElement, indicator: HTMLElement, refresh: () => void): () => void {
  let start: Touch | undefined
  let pulled = 0

  function show(distance: number): void {
    if (distance === pulled) return
    pulled = distance
    indicator.style.setProperty('--pull', String(distance))
    indicator.toggleAttribute('data-pulled', distance > 0)
  }
  function begin({ touches }: TouchEvent): void {
    start = touches.length === 1 && scroller.scrollTop <= 0 ? touches[0] : undefined
  }
  function move({ touches: [touch] }: TouchEvent): void {
    if (!start || !touch) return
    const down = touch.clientY - start.clientY
    const isPull = pulled > 0 || (down > 8 && down > Math.abs(touch.clientX - start.clientX))
    if (!isPull) {
      // The finger already scrolls the list, or moves a row of pictures: it goes on with that.
      if (Math.hypot(down, touch.clientX - start.clientX) > 8) start = undefined
      return
    }
    show(scroller.scrollTop > 0 ? 0 : Math.max(0, longest * (1 - Math.exp(-down / longest))))
  }
  function end(): void {
    const isEnough = pulled >= enough
    start = undefined
    show(0)
    if (isEnough) refresh()
  }

  const ended = new AbortController()
  const wishes = { passive: true, signal: ended.signal }
  scroller.addEventListener('touchstart', begin, wishes)
  scroller.addEventListener('touchmove', move, wishes)
  scroller.addEventListener('touchend', end, wishes)
  scroller.addEventListener('touchcancel', () => show(0), wishes)
  return () => ended.abort()
}
