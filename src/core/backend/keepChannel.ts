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
      if (status === 'SUBSCRIBED') identify(opened)
      hear(status)
      if (status === 'CLOSED') setTimeout(reopen, pause)
    })
  }

  /**
   * The client sends a new token to the open channels. A channel that is still being opened keeps the old token, and
   * would get no changes while the new one is valid. So the token is sent again; the service ignores a token that it
   * knows.
   */
  function identify({ joinPush }: RealtimeChannel) {
    const access_token = client.realtime.accessTokenValue
    if (access_token) joinPush.channel.push('access_token', { access_token })
  }

  function reopen() {
    if (!isOver) channel = open()
  }
}
