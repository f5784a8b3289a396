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

/** The files of an installed app come from the device, not over the network. */
const isInstalled = () => Boolean(navigator.serviceWorker?.controller)

/**
 * True while a page is being opened, or something in sight is still loading. The spinner of a button doesn't count: the
 * wait is short, and the page that it leads to may be the next one to be fetched here.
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
