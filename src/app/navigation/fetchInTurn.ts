import { deviceStore } from '../../core/device/deviceStore.ts'
import { slowPagesCell } from './openPages.ts'

/** How long to wait before looking again whether the user has all that he asked for. */
const pause = 300

let last: Promise<unknown> = Promise.resolve()

/**
 * Fetches something that the user may need later: one thing after the other, and only while he waits for nothing. On a
 * poor line many files at once would hold up what he has just asked for.
 */
export function fetchInTurn<T>(fetchIt: () => Promise<T>): Promise<T> {
  const turn = last.then(untilNothingIsAwaited).then(fetchIt)
  last = turn.catch(() => undefined)
  return turn
}

async function untilNothingIsAwaited(): Promise<void> {
  while (!isInstalled() && isAwaitingSomething()) await new Promise((resolve) => setTimeout(resolve, pause))
}

/** All files are on the device then, and take nothing from the line. */
const isInstalled = () => Boolean(navigator.serviceWorker?.controller)

/**
 * True while a page is being opened, or something in sight still has to come. A button waits for a short answer only,
 * and the page that follows may be the very one that is being prepared.
 */
const isAwaitingSomething = () =>
  deviceStore.get(slowPagesCell) > 0 ||
  document.fonts.status === 'loading' ||
  [...document.querySelectorAll('[role=progressbar]:not(button *)')].some(isInSight) ||
  [...document.images].some((picture) => !picture.complete && isInSight(picture))

function isInSight(element: Element): boolean {
  const { top, right, bottom, left } = element.getBoundingClientRect()
  return bottom > 0 && top < innerHeight && right > 0 && left < innerWidth
}
