import { useEffect, useEffectEvent, useRef } from 'react'
import { useReturningNetwork } from '../../useReturningNetwork.ts'

/** How long it waits before each attempt, in milliseconds. What has not come by then is not there. */
const pauses = [2_000, 8_000, 30_000]

/**
 * Fetches a picture again that did not come. A poor network drops pictures without going away, so nothing tells when it
 * is better.
 */
export function useFailedPicture(hasFailed: boolean, fetchAgain: () => void): void {
  const attempts = useRef(0)
  const retry = useEffectEvent(fetchAgain)
  useReturningNetwork(() => hasFailed && retry())

  useEffect(() => {
    const pause = pauses[attempts.current]
    if (!hasFailed || pause === undefined) return
    const timer = setTimeout(() => {
      attempts.current += 1
      retry()
    }, pause)
    return () => clearTimeout(timer)
  }, [hasFailed])
}
