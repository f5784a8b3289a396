import { AppError } from '../tools/AppError.ts'
import { isRefusal } from './refusals.ts'

/** When no answer comes, the network is often back in a moment. */
const pause = 1500

/** Runs the step again when no answer came. Only for steps that may arrive twice without harm. */
export async function tryTwice<T>(step: () => Promise<T>): Promise<T> {
  try {
    return await step()
  } catch (error) {
    if (isRefusal(error) || error instanceof AppError) throw error
    await new Promise((resolve) => setTimeout(resolve, pause))
    return step()
  }
}
