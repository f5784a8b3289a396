const pause = 499
let last = Number.NEGATIVE_INFINITY

/**
 * For a tap on what lies over a map. One that follows another within half a second was not meant: it belongs to a double
 * tap, and hits what has come under the finger since.
 */
export function onceMeant(action: () => void): void {
  if (performance.now() - last <= pause) return
  last = performance.now()
  action()
}
