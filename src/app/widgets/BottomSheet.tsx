import type { CSSProperties, ReactNode } from 'react'
import styles from './BottomSheet.module.css'

interface BottomSheetProps {
  children: ReactNode
  /** Stands still above what scrolls. */
  header?: ReactNode
  accentColor?: string
  /** The share of the screen that it takes at most, in percent. It is as tall as its content otherwise. */
  highest?: number
}

/** The look of what `openSheet` shows: a handle, a header, and a body that scrolls. */
export function BottomSheet({ children, header, accentColor = 'var(--primary)', highest = 70 }: BottomSheetProps) {
  return (
    <div className={styles.sheet} style={{ '--accent': accentColor, maxHeight: `${highest}dvh` } as CSSProperties}>
      <div className={styles.handle} />
      {header}
      <div className={styles.body}>{children}</div>
    </div>
  )
}
