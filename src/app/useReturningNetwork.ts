import { useEffect, useEffectEvent } from 'react'

/** A new connection often fails its first requests. Milliseconds. */
const settling = 3000

/** Tries again as soon as the phone has found its network again, and once more when that has settled. */
export function useReturningNetwork(retry: () => void): void {
  const again = useEffectEvent(retry)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const listen = () => {
      clearTimeout(timer)
      timer = setTimeout(() => again(), settling)
      again()
    }
    addEventListener('online', listen)
    return () => {
      clearTimeout(timer)
      removeEventListener('online', listen)
    }
  }, [])
}
