import { errorText } from '../tools/attempt.ts'

/** How browsers and the backend's client say that no answer came. */
const silence = /failed to fetch|networkerror|load failed|abort|timed? ?out/i

export const isSilence = (error: unknown): boolean => silence.test(errorText(error))

/** What went wrong, for the user: it stands behind words such as "فشل تحديث الاسم: ". */
export function failureText(error: unknown): string {
  return isSilence(error) ? 'تحقق من اتصالك بالإنترنت' : errorText(error).replaceAll('Exception: ', '')
}
