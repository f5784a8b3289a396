import { elapsedSince } from '../tools/elapsedSince.ts'

/**
 * Runs a step again and again while the page is shown. A page that slept or was hidden makes up for it when it is shown
 * again. Returns what ends it; the end of the session does so too.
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
