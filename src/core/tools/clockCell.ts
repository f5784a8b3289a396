import { type Atom, atom } from 'jotai/vanilla'

/**
 * A number taken from the clock, such as today's midnight. It moves on while it is watched. Timers of a hidden page
 * sleep, so the clock is also read when the page is shown again.
 */
export function clockCell(read: () => number, pause = 30_000): Atom<number> {
  const cell = atom(read())
  cell.onMount = (set) => {
    const check = () => set(read())
    check()
    const timer = setInterval(check, pause)
    globalThis.document?.addEventListener('visibilitychange', check)
    return () => {
      clearInterval(timer)
      globalThis.document?.removeEventListener('visibilitychange', check)
    }
  }
  return atom((get) => get(cell))
}
