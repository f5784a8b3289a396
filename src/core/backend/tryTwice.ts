import { AppError } from '../tools/AppError.ts'
import { isRefusal } from './refusals.ts'

/** A lost answer often means a network that is back in a moment. */
const pause = 1500

/** For what may be sent twice without harm: without an answer it is sent once more. */
export async function tryTwice<T>(step: () => Promise<T>): Promise<T> {
  try {
    return await step()
  } catch (error) {
    if (isRefusal(error) || error instanceof AppError) throw error
    await new Promise((resolve) => setTimeout(resolve, pause))
    return step()
  }
}
