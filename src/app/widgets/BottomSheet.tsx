import type { ReactNode, Ref } from 'react'
import styles from './BottomSheet.module.css'

interface BottomSheetProps {
  children: ReactNode
  /** Stays in place above the part that scrolls. */
  header?: ReactNode
  accentColor?: string
  /** The largest share of the screen that the sheet takes, in percent. Up to that it is as tall as its content. */
  highest?: number
  /** Always takes that share, whatever the content: a field in the header must not move while the user types. */
  isFull?: boolean
  /** Other shares at which the user can leave the sheet. It opens at the first one. */
  stops?: readonly number[]
  /** The part that scrolls. */
  bodyRef?: Ref<HTMLDivElement>
}

/** The frame of a sheet that `openSheet` opens: a handle, a header, and a body that scrolls. */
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

/** Moves the sheet until the stop's lower end is at the lower edge of the screen. */
function standAt(stop: HTMLElement | null): void {
  let slide = stop?.parentElement
  while (slide && getComputedStyle(slide).overflowY !== 'scroll') slide = slide.parentElement
  if (stop && slide) slide.scrollTop += stop.getBoundingClientRect().bottom - slide.getBoundingClientRect().bottom
}
