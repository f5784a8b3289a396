/** A request fails after this time without a new byte: a dead connection must not hold up the app. */
const patience = 15_000
/**
 * In bytes per millisecond: half the speed of a poor line. An upload has the time that it would take at this speed, since
 * browsers don't tell whether a file is still being sent.
 */
const slowestLine = 3

/**
 * Returns an answer when all of it has arrived. `fetch` itself returns after the headers, and reading the rest would
 * never end if the connection breaks halfway.
 */
export async function fetchWithPatience(
  input: RequestInfo | URL,
  init: RequestInit = {},
  send: typeof fetch = fetch,
): Promise<Response> {
  const { signal, body } = init
  const end = new AbortController()
  const stop = () => end.abort(signal?.reason)
  if (signal?.aborted) stop()
  signal?.addEventListener('abort', stop, { once: true })
  let timer = setTimeout(stop, patience + sizeOf(body) / slowestLine)
  const waitOn = () => {
    clearTimeout(timer)
    timer = setTimeout(stop, patience)
  }
  try {
    return await readWhole(await send(input, { ...init, signal: end.signal }), waitOn)
  } catch (error) {
    // Some browsers call a reading that was stopped a lost network, after which the client would ask again.
    throw end.signal.aborted ? end.signal.reason : error
  } finally {
    clearTimeout(timer)
    signal?.removeEventListener('abort', stop)
  }
}

async function readWhole(answer: Response, onBytes: () => void): Promise<Response> {
  onBytes()
  if (!answer.body) return answer
  const watch = new TransformStream<Uint8Array, Uint8Array>({
    transform(bytes, whole) {
      onBytes()
      whole.enqueue(bytes)
    },
  })
  const body = await new Response(answer.body.pipeThrough(watch)).arrayBuffer()
  // Some answers may not have a body, not even an empty one.
  return new Response(body.byteLength ? body : null, answer)
}

function sizeOf(body: RequestInit['body']): number {
  if (body instanceof Blob) return body.size
  if (!(body instanceof FormData)) return 0
  return [...body.values()].reduce((sum, value) => sum + (value instanceof Blob ? value.size : 0), 0)
}
