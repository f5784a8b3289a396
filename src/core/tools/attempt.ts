import { log } from './log.ts'

/**
 * Runs a step. A failure is logged after the given words, and `undefined` is returned, so that the caller can go on.
 */
export async function attempt<T>(words: string, step: () => T | Promise<T>): Promise<T | undefined> {
  try {
    return await step()
  } catch (error) {
    log(words + errorText(error))
    return undefined
  }
}

/** The text of anything that was thrown: the errors of the backend's client are plain objects with a message. */
export function errorText(error: unknown): string {
  if (typeof error === 'object' && error && 'message' in error) return String(error.message)
  return String(error)
}
