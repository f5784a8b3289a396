import { createClient, type SupabaseClient, type SupabaseClientOptions } from '@supabase/supabase-js'

export type BackendClient = SupabaseClient

/** A request fails after this time without an answer: a dead connection must not hold up the app. */
const patience = 15_000
/** How long the live connection may take to open. */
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
    // The callback page redeems the code in a sign-in link itself: only that page can tell the user whether it worked.
    auth: { flowType: 'pkce', detectSessionInUrl: false, ...options.auth },
    global: { fetch: fetchWithPatience, ...options.global },
  })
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

const refusalListeners = new Set<() => void>()

/** Calls the listener each time the database refuses a request for lack of rights, or a change has met no row. */
export function whenRefused(listener: () => void): void {
  refusalListeners.add(listener)
}

/**
 * Sets a time limit for sign-in, storage and functions. Requests to tables have the client's own. Uploads may take
 * longer.
 */
const fetchWithPatience: typeof fetch = async (input, init) => {
  const address = input instanceof Request ? input.url : String(input)
  if (address.includes('/rest/v1/')) {
    const answer = await fetch(input, init)
    if (await isRefused(answer, init?.method)) for (const listener of refusalListeners) listener()
    return answer
  }

  const end = new AbortController()
  const stop = () => end.abort(init?.signal?.reason)
  init?.signal?.addEventListener('abort', stop, { once: true })
  const timer = setTimeout(stop, address.includes('/storage/v1/') ? patience * 4 : patience)
  try {
    const answer = await fetch(input, { ...init, signal: end.signal })
    return address.includes('grant_type=refresh_token') ? withoutFalseRefusal(answer) : answer
  } finally {
    clearTimeout(timer)
    init?.signal?.removeEventListener('abort', stop)
  }
}

/** Changing rows that the user may not change gives no error, but an empty list of changed rows. */
async function isRefused(answer: Response, method = 'GET'): Promise<boolean> {
  if (answer.status === 403) return true
  return answer.ok && (method === 'PATCH' || method === 'DELETE') && (await answer.clone().text()) === '[]'
}

/**
 * The client signs the user out when a new token is refused. But "too many requests" (429), or a gateway that does not
 * know the app (401), say nothing about the user. They are passed on as 503, which the client tries again.
 */
function withoutFalseRefusal(answer: Response): Response {
  const isFalse = answer.status === 429 || answer.status === 401
  return isFalse ? new Response(answer.body, { status: 503, headers: answer.headers }) : answer
}
