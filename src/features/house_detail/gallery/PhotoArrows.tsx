import { type RefObject, useEffect, useEffectEvent } from 'react'
import NextIcon from '~icons/ic/round-chevron-left'
import PreviousIcon from '~icons/ic/round-chevron-right'
import { useIsVisible } from '../../../app/navigation/layerContext.ts'
import styles from './PhotoArrows.module.css'

interface PhotoArrowsProps {
  /** What a finger turns. */
  pager: RefObject<HTMLElement | null>
  current: number
  count: number
}

/** Turn the photos where there is a mouse. The keys do it without them. */
export function PhotoArrows({ pager, current, count }: PhotoArrowsProps) {
  const isVisible = useIsVisible()

  function turnTo(index: number): void {
    const { current: photos } = pager
    // From right to left, the way leads below zero.
    if (photos && index >= 0 && index < count)
      photos.scrollTo({ left: -index * photos.clientWidth, behavior: 'smooth' })
  }

  const turnByKey = useEffectEvent(({ key, target }: KeyboardEvent) => {
    // Whoever writes moves within his words, and a sheet has keys of its own.
    if (target instanceof Element && target.closest('input, textarea, [role=dialog]')) return
    if (key === 'ArrowLeft') turnTo(current + 1)
    else if (key === 'ArrowRight') turnTo(current - 1)
  })
  useEffect(() => {
    if (!isVisible) return
    addEventListener('keydown', turnByKey)
    return () => removeEventListener('keydown', turnByKey)
  }, [isVisible])

  const arrow = { type: 'button', tabIndex: -1 } as const
  return (
    <>
      {current > 0 && (
        <button {...arrow} className={styles.previous} aria-label="الصورة السابقة" onClick={() => turnTo(current - 1)}>
          <PreviousIcon width={28} height={28} />
        </button>
      )}
      {current < count - 1 && (
        <button {...arrow} className={styles.next} aria-label="الصورة التالية" onClick={() => turnTo(current + 1)}>
          <NextIcon width={28} height={28} />
        </button>
      )}
    </>
  )
}
