/** In milliseconds. A request without an answer fails after the same time. */
const patience = 15_000

/** Resolves when the phone has a network, or has waited long enough for one. */
export async function untilOnline(): Promise<void> {
  if (globalThis.navigator?.onLine !== false) return
  const end = AbortSignal.timeout(patience)
  await new Promise<void>((resolve) => {
    end.addEventListener('abort', () => resolve())
    addEventListener('online', () => resolve(), { once: true, signal: end })
  })
}
