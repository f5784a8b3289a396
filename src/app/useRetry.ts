import { useEffect, useEffectEvent, useRef } from 'react'
import { useReturningNetwork } from './useReturningNetwork.ts'

/** The pauses before each new try, in milliseconds. After the last try the file counts as missing. */
const pauses = [2_000, 8_000, 30_000]

/**
 * Fetches a file again that has not come, such as a picture or the program that draws maps. On a poor network files fail
 * although the phone stays online, so no event tells when it is better.
 */
export function useRetry(hasFailed: boolean, fetchAgain: () => void): void {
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
