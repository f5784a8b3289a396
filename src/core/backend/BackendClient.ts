import { createClient, type SupabaseClient, type SupabaseClientOptions } from '@supabase/supabase-js'
import { fetchWithPatience } from './fetchWithPatience.ts'
import { readAuthAnswer } from './readAuthAnswer.ts'
import { sending } from './sending.ts'
import { TokenRenewal } from './TokenRenewal.ts'
import { untilOnline } from './untilOnline.ts'
import { hearRefusal } from './whenRefused.ts'

export type BackendClient = SupabaseClient

/** How long the live connection may take to open. */
const livePatience = 8000

export function createBackendClient(
  address: string,
  key: string,
  options: SupabaseClientOptions<'public'> = {},
): BackendClient {
  const client: BackendClient = createClient(address, key, {
    ...options,
    realtime: { transport: patientSocket(), heartbeatCallback: keepHearing, ...options.realtime },
    // The callback page takes Google's answer itself: only that page can tell the user whether it worked.
    auth: { flowType: 'pkce', detectSessionInUrl: false, ...options.auth },
    global: { ...options.global, fetch: ask },
  })
  const tokens = options.accessToken ? undefined : new TokenRenewal(client.auth)
  return client

  /**
   * The service closes a channel for good when its token runs out, and a hidden page doesn't renew its token by itself.
   * This call renews a token that is about to run out, and sends nothing while the token is good.
   */
  function keepHearing(heartbeat: string) {
    if (heartbeat === 'ok') void client.realtime.setAuth()
  }

  /** Every request of the client goes through here. */
  async function ask(input: RequestInfo | URL, init?: RequestInit): Promise<Response> {
    const path = String(input)
    // Most functions of the database only read, or are called in the background.
    const isRead = /^(GET|HEAD)$/.test(init?.method ?? 'GET') || /\/auth\/v1\/|\/rpc\//.test(path)
    const send = (headers = init?.headers) => {
      const request = () => fetchWithPatience(input, { ...init, headers }, options.global?.fetch)
      return isRead ? request() : sending.during(request)
    }
    // Without a network the client would ask again after longer and longer pauses, and miss the network's return.
    if (path.includes('grant_type=refresh_token')) await untilOnline()
    if (path.includes('/auth/v1/')) return readAuthAnswer(await send(), path)
    const answer = tokens ? await tokens.send(send, init?.headers) : await send()
    if (path.includes('/rest/v1/')) await hearRefusal(answer, init?.method)
    return answer
  }
}

/**
 * Closes a socket that doesn't open in time, so that the client tries again. When the line is cut, the browser would
 * wait for minutes, even if the network is back.
 */
function patientSocket() {
  const { WebSocket: Socket } = globalThis
  if (!Socket) return undefined
  return class extends Socket {
    constructor(...wishes: ConstructorParameters<typeof WebSocket>) {
      super(...wishes)
      const timer = setTimeout(() => this.close(), livePatience)
      for (const type of ['open', 'close']) this.addEventListener(type, () => clearTimeout(timer))
    }
  }
}
