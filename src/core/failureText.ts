import { errorText } from './attempt.ts'

/** How browsers and the backend's client say that no answer came. */
const silence = /failed to fetch|networkerror|load failed|abort|timed? ?out/i

/** What went wrong, for the user: it stands behind words such as "فشل تحديث الاسم: ". */
export function failureText(error: unknown): string {
  const text = errorText(error).replaceAll('Exception: ', '')
  return silence.test(text) ? 'تحقق من اتصالك بالإنترنت' : text
}
