import type { ReactNode, Ref } from 'react'
import styles from './BottomSheet.module.css'

interface BottomSheetProps {
  children: ReactNode
  /** Stands still above what scrolls. */
  header?: ReactNode
  accentColor?: string
  /** The share of the screen that it takes at most, in percent. It is as tall as its content otherwise. */
  highest?: number
  /** It takes that share whatever it holds: a field in its header must not move while the user types. */
  isFull?: boolean
  /** Other shares at which the finger can leave it; it opens at the first. */
  stops?: readonly number[]
  /** What scrolls. */
  bodyRef?: Ref<HTMLDivElement>
}

/** The look of what `openSheet` shows: a handle, a header, and a body that scrolls. */
export function BottomSheet(props: BottomSheetProps) {
  const { children, header, accentColor = 'var(--primary)', highest = 70, stops = [], bodyRef } = props
  const { isFull = stops.length > 0 } = props
  const height = isFull ? `${highest}dvh` : undefined
  return (
    <>
      <div className={styles.sheet} style={{ '--accent': accentColor, maxHeight: `${highest}dvh`, height }}>
        <div className={styles.handle} />
        {header}
        <div ref={bodyRef} className={styles.body}>
          {children}
        </div>
      </div>
      {stops.map((stop, index) => (
        <div
          key={stop}
          ref={index === 0 ? standAt : undefined}
          className={styles.stop}
          style={{ height: `${stop}dvh` }}
        />
      ))}
    </>
  )
}

/** Moves the sheet so that the stop's lower end stands at the lower edge of the screen. */
function standAt(stop: HTMLElement | null): void {
  let slide = stop?.parentElement
  while (slide && getComputedStyle(slide).overflowY !== 'scroll') slide = slide.parentElement
  if (stop && slide) slide.scrollTop += stop.getBoundingClientRect().bottom - slide.getBoundingClientRect().bottom
}
