import { type Atom, atom } from 'jotai/vanilla'

/**
 * A number that is read off the clock, such as today's midnight, and keeps up while it is watched. Timers of a hidden
 * page sleep, so the clock is also looked at when the page is shown again.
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
