import type { KeyboardEvent, MouseEvent, ReactNode, RefObject } from 'react'
import styles from './SheetSlide.module.css'

interface SheetSlideProps {
  children: ReactNode
  /** Fades as the finger pulls the sheet down. */
  scrim: RefObject<HTMLElement | null>
  closes: boolean
  close: () => void
  onTapBeside: (event: MouseEvent) => void
}

/**
 * Lets the finger pull a sheet down and out of sight. This view scrolls, with the sheet as its content. So the browser
 * itself moves the sheet, at the finger's pace even on a busy phone, and a list in the sheet scrolls first.
 */
export function SheetSlide({ children, scrim, closes, close, onTapBeside }: SheetSlideProps) {
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it listens only to what would scroll it away
    <div
      className={styles.slide}
      // Otherwise the Tab key would stop here, as at everything that scrolls.
      tabIndex={-1}
      data-closes={closes}
      onScroll={({ target, currentTarget: slide }) => {
        if (target !== slide) return
        const way = slide.scrollHeight - slide.clientHeight
        const left = way - Math.abs(slide.scrollTop)
        scrim.current?.style.setProperty('opacity', String(left / way))
        if (left < 2) close()
      }}
      onKeyDown={keepInSight}
    >
      {children}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keyboard closes it with Escape */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the same */}
      <div className={styles.above} onClick={onTapBeside} />
    </div>
  )
}

/** Keys that scroll up would throw the sheet out when its list is at the top. */
function keepInSight(event: KeyboardEvent<HTMLElement>): void {
  const { key, target, currentTarget: slide } = event
  if (!['ArrowUp', 'PageUp', 'Home'].includes(key) || !(target instanceof Element)) return
  if (target.matches('input, textarea, select')) return
  for (let view: Element | null = target; view && view !== slide; view = view.parentElement) {
    if (view.scrollTop > 0) return
  }
  event.preventDefault()
}
