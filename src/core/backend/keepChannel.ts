import type { RealtimeChannel } from '@supabase/supabase-js'
import type { BackendClient } from './BackendClient.ts'

const pause = 5000

/**
 * Opens a channel, and another one each time the service has closed it. That happens when the token runs out before there
 * is a new one: the sign-in service is down, or the phone's clock is slow. Returns the function that ends this.
 */
export function keepChannel(
  client: BackendClient,
  name: string,
  hear: (status: string) => void,
  prepare?: (channel: RealtimeChannel) => void,
): () => void {
  let isOver = false
  let channel = open()
  return () => {
    isOver = true
    void client.removeChannel(channel)
  }

  function open(): RealtimeChannel {
    const opened = client.channel(`${name}-${crypto.randomUUID()}`)
    prepare?.(opened)
    return opened.subscribe((status) => {
      hear(status)
      if (status === 'CLOSED') setTimeout(reopen, pause)
    })
  }

  function reopen() {
    if (!isOver) channel = open()
  }
}
