import { type MouseEvent, useRef } from 'react'
import { elapsedSince } from '../../core/tools/elapsedSince.ts'

const tapsWanted = 10
/** From two whole seconds on, a tap begins a new row. */
const pauseAllowed = 2000
const holdWanted = 8000
const clickDelay = 500

/** What a view must be given to be the hidden entry. */
export type HiddenEntry = ReturnType<typeof useHiddenEntry>

/** Ten quick taps, or one touch of eight seconds, lead to where no button leads. */
export function useHiddenEntry(open: () => void) {
  const taps = useRef({ count: 0, last: 0 })
  const heldSince = useRef<number | undefined>(undefined)

  return {
    onClick() {
      const { count, last } = taps.current
      taps.current = { count: elapsedSince(last) < pauseAllowed ? count + 1 : 1, last: Date.now() }
      if (taps.current.count < tapsWanted) return
      taps.current.count = 0
      open()
    },
    onPointerDown() {
      heldSince.current = Date.now()
    },
    onPointerUp() {
      const isLong = heldSince.current !== undefined && elapsedSince(heldSince.current) >= holdWanted
      heldSince.current = undefined
      if (!isLong) return
      swallowNextClick()
      open()
    },
    onPointerCancel() {
      heldSince.current = undefined
    },
    onContextMenu: (event: MouseEvent) => event.preventDefault(),
  }
}

/** The click that ends a long touch comes when the dialog is there already, and would close it. */
function swallowNextClick(): void {
  const swallow = (click: Event) => click.stopPropagation()
  addEventListener('click', swallow, { capture: true, once: true })
  setTimeout(() => removeEventListener('click', swallow, { capture: true }), clickDelay)
}
