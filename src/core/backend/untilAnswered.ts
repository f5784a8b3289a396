import { AppError } from '../tools/AppError.ts'
import { isRefusal } from './refusals.ts'

const firstPause = 2000
const longestPause = 60_000

/**
 * Runs a step again and again until the backend has done or refused it. Use it for changes that the user doesn't wait
 * for, but that must not get lost. Only for steps that may arrive twice without harm. Raises what the backend refuses,
 * and at the end of the session.
 */
export async function untilAnswered<T>(ended: AbortSignal, step: () => Promise<T>): Promise<T> {
  for (let pause = firstPause; ; pause = Math.min(pause * 2, longestPause)) {
    ended.throwIfAborted()
    try {
      return await step()
    } catch (error) {
      if (isRefusal(error) || error instanceof AppError) throw error
    }
    await new Promise((resolve) => setTimeout(resolve, pause))
  }
}
