import { AppError } from '../tools/AppError.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { isRefusal, isSaidToUser } from './refusals.ts'

/** How browsers and the backend's client say that no answer came. */
const silence = /failed to fetch|networkerror|load failed|abort|timed? ?out/i

export const isSilence = (error: unknown): boolean => silence.test(errorText(error))

/** True for errors whose text tells the user what to do. All other error texts are for developers. */
export const isForUser = (error: unknown): boolean => error instanceof AppError || isSaidToUser(error)

/**
 * The reason of a failure, in words for the user. It follows a text such as "فشل تحديث الاسم: ". Every failure on a
 * screen uses it.
 */
export function failureText(error: unknown): string {
  if (isForUser(error)) return errorText(error)
  log(`[failureText] ${errorText(error)}`)
  if (isRefusal(error) && error.code === '42501') return 'لا يسمح حسابك بذلك الآن'
  return isSilence(error) ? 'تحقق من اتصالك بالإنترنت' : 'يرجى المحاولة مرة أخرى'
}

/**
 * The same after words that say what failed, such as "فشل حفظ القائمة: ". They are left out before an error text that
 * is meant for the user, since that text is complete.
 */
export const failureAfter = (words: string, error: unknown): string =>
  (isForUser(error) ? '' : words) + failureText(error)
