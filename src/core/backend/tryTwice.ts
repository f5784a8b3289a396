import { AppError } from '../tools/AppError.ts'
import { isRefusal } from './refusals.ts'
import { sending } from './sending.ts'

/** A lost network is often back in a moment, and so is a backend in trouble. */
const pause = 1500

/** Runs the step again unless the backend has done or refused it. Only for steps that may arrive twice without harm. */
export async function tryTwice<T>(step: () => Promise<T>): Promise<T> {
  try {
    return await step()
  } catch (error) {
    if (isRefusal(error) || error instanceof AppError) throw error
    await sending.during(() => new Promise((resolve) => setTimeout(resolve, pause)))
    return step()
  }
}
