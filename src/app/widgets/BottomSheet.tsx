import type { CSSProperties, ReactNode, Ref } from 'react'
import styles from './BottomSheet.module.css'

interface BottomSheetProps {
  children: ReactNode
  /** Stands still above what scrolls. */
  header?: ReactNode
  accentColor?: string
  /** The share of the screen that it takes at most, in percent. It is as tall as its content otherwise. */
  highest?: number
  /** Other shares at which the finger can leave it; it opens at the first. */
  stops?: readonly number[]
  /** What scrolls. */
  bodyRef?: Ref<HTMLDivElement>
}

/** The look of what `openSheet` shows: a handle, a header, and a body that scrolls. */
export function BottomSheet(props: BottomSheetProps) {
  const { children, header, accentColor = 'var(--primary)', highest = 70, stops = [], bodyRef } = props
  const height = stops.length > 0 ? `${highest}dvh` : undefined
  return (
    <>
      <div
        className={styles.sheet}
        style={{ '--accent': accentColor, maxHeight: `${highest}dvh`, height } as CSSProperties}
      >
        <div className={styles.handle} />
        {header}
        <div ref={bodyRef} className={styles.body}>
          {children}
        </div>
      </div>
      {stops.map((stop) => (
        <div key={stop} className={styles.stop} style={{ height: `${stop}dvh` }} />
      ))}
    </>
  )
}
