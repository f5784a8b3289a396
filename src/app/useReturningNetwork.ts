import { useEffect, useEffectEvent } from 'react'

/** Tries again as soon as the phone has found its network again. */
export function useReturningNetwork(retry: () => void): void {
  const again = useEffectEvent(retry)
  useEffect(() => {
    const listen = () => again()
    addEventListener('online', listen)
    return () => removeEventListener('online', listen)
  }, [])
}
