import { withinTime } from './withinTime.ts'

const patience = 4000

/**
 * Runs a step of the start that needs the network, and raises when it takes longer than a user would wait. Without a
 * network the backend's client would hold a request for half a minute, waiting for a new token.
 */
export async function withinPatience<T>(step: () => Promise<T>): Promise<T> {
  if (typeof navigator !== 'undefined' && navigator.onLine === false) throw new Error('No network')
  return withinTime(patience, step)
}
