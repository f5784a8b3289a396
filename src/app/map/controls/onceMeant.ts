const pause = 499
let last = Number.NEGATIVE_INFINITY

/**
 * Use this for taps on things that lie over a map. It ignores a tap within half a second of the last one: that belongs
 * to a double tap, and may hit something that has just appeared under the finger.
 */
export function onceMeant(action: () => void): void {
  if (performance.now() - last <= pause) return
  last = performance.now()
  action()
}
