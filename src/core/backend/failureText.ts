import { AppError } from '../tools/AppError.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { isRefusal, isSaidToUser } from './refusals.ts'

/** How browsers and the backend's client say that no answer came. */
const silence = /failed to fetch|networkerror|load failed|abort|timed? ?out/i

export const isSilence = (error: unknown): boolean => silence.test(errorText(error))

/** The error says in the user's language what to do, so it can stand by itself. All others are texts for developers. */
export const isForUser = (error: unknown): boolean => error instanceof AppError || isSaidToUser(error)

/** What went wrong, for the user: it stands behind words such as "فشل تحديث الاسم: ". Every failure on a screen goes through it. */
export function failureText(error: unknown): string {
  if (isForUser(error)) return errorText(error)
  log(`[failureText] ${errorText(error)}`)
  if (isRefusal(error) && error.code === '42501') return 'لا يسمح حسابك بذلك الآن'
  return isSilence(error) ? 'تحقق من اتصالك بالإنترنت' : 'يرجى المحاولة مرة أخرى'
}
