import type { Store } from '../backend/session.ts'
import { currentUserIdCell } from './AuthController.ts'

/**
 * Calls `start` as soon as a user is signed in. When that user leaves, calls the function that `start` has returned.
 * Returns the function that ends this.
 */
export function whileSignedIn(store: Store, start: (userId: string) => () => void): () => void {
  let stop: (() => void) | undefined
  const restart = () => {
    stop?.()
    const userId = store.get(currentUserIdCell)
    stop = userId ? start(userId) : undefined
  }
  const unwatch = store.sub(currentUserIdCell, restart)
  restart()
  return () => {
    unwatch()
    stop?.()
  }
}
