import type { BackendClient } from './BackendClient.ts'
import { keepChannel } from './keepChannel.ts'

/**
 * Runs the step each time the live connection is back after a break. The browser's own event only tells when the phone
 * loses its network, not when the way from there to the backend is cut. Returns the function that ends this.
 */
export function onReconnect(client: BackendClient, step: () => void): () => void {
  let isBroken = false
  return keepChannel(client, 'line', (status) => {
    if (isBroken && status === 'SUBSCRIBED') step()
    isBroken = status !== 'SUBSCRIBED'
  })
}
