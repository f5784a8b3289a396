import { log } from './log.ts'

/** Runs a step. A failure is logged behind the given words and gives nothing, so that the caller goes on. */
export async function attempt<T>(words: string, step: () => T | Promise<T>): Promise<T | undefined> {
  try {
    return await step()
  } catch (error) {
    log(words + errorText(error))
    return undefined
  }
}

/** What an error says, whatever was thrown: the client's errors are plain objects with a message. */
export function errorText(error: unknown): string {
  if (typeof error === 'object' && error && 'message' in error) return String(error.message)
  return String(error)
}
