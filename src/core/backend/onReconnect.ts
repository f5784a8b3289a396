import type { BackendClient } from './BackendClient.ts'

/**
 * Runs a step each time the live connection stands again after a break. The browser only notices when the phone has lost
 * its own network, not when the way from there to the backend is cut. Returns what ends this.
 */
export function onReconnect(client: BackendClient, step: () => void): () => void {
  let isBroken = false
  const channel = client.channel(`line-${crypto.randomUUID()}`).subscribe((status) => {
    if (isBroken && status === 'SUBSCRIBED') step()
    isBroken = status !== 'SUBSCRIBED'
  })
  return () => void client.removeChannel(channel)
}
