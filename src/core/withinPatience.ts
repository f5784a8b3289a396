const patience = 4000

/**
 * Runs a step of the start, and gives it up when it takes too long. Without a network the backend's client would hold
 * a request for half a minute, waiting for a new token.
 */
export async function withinPatience<T>(step: () => Promise<T>): Promise<T> {
  if (typeof navigator !== 'undefined' && navigator.onLine === false) throw new Error('No network')
  let timer: ReturnType<typeof setTimeout> | undefined
  const end = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('No answer in time')), patience)
  })
  try {
    return await Promise.race([step(), end])
  } finally {
    clearTimeout(timer)
  }
}
