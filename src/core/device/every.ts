import { elapsedSince } from '../tools/elapsedSince.ts'

/**
 * Runs a step at regular intervals while the page is shown. If it was due while the page was hidden, it runs when the
 * page is shown again. Returns the function that ends this; the end of the session ends it too.
 */
export function every(pause: number, step: () => void, ended: AbortSignal): () => void {
  const page = globalThis.document
  let last = Date.now()

  const run = () => {
    if (page?.hidden) return
    last = Date.now()
    step()
  }
  const catchUp = () => {
    if (elapsedSince(last) >= pause) run()
  }
  const stop = () => {
    clearInterval(timer)
    page?.removeEventListener('visibilitychange', catchUp)
    ended.removeEventListener('abort', stop)
  }

  const timer = setInterval(run, pause)
  page?.addEventListener('visibilitychange', catchUp)
  ended.addEventListener('abort', stop)
  if (ended.aborted) stop()
  return stop
}
