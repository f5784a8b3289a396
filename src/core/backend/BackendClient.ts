import { createClient, type SupabaseClient, type SupabaseClientOptions } from '@supabase/supabase-js'

export type BackendClient = SupabaseClient

/** After so long an unanswered request has failed: a dead connection must not hold the app. */
const patience = 15_000
/** So long the live connection may take to come about. */
const livePatience = 8000

export function createBackendClient(
  address: string,
  key: string,
  options: SupabaseClientOptions<'public'> = {},
): BackendClient {
  return createClient(address, key, {
    ...options,
    db: { timeout: patience, ...options.db },
    realtime: { transport: patientSocket(), ...options.realtime },
    // The callback page redeems what a link brings: only it can tell the user what became of it.
    auth: { flowType: 'pkce', detectSessionInUrl: false, ...options.auth },
    global: { fetch: fetchWithPatience, ...options.global },
  })
}

/** Where the line is cut, the browser would wait for minutes, also when it stands again: another try finds it. */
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

/** Tables have the client's own limit; sign-in, storage and functions get theirs here. Uploads may take longer. */
const fetchWithPatience: typeof fetch = async (input, init) => {
  const address = input instanceof Request ? input.url : String(input)
  if (address.includes('/rest/v1/')) return fetch(input, init)

  const end = new AbortController()
  const stop = () => end.abort(init?.signal?.reason)
  init?.signal?.addEventListener('abort', stop, { once: true })
  const timer = setTimeout(stop, address.includes('/storage/v1/') ? patience * 4 : patience)
  try {
    return await fetch(input, { ...init, signal: end.signal })
  } finally {
    clearTimeout(timer)
    init?.signal?.removeEventListener('abort', stop)
  }
}
