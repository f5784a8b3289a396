import { showErrorSnackBar } from '../../app/messages/snackBars.ts'
import type { Store } from '../../core/backend/session.ts'
import { authServiceCell } from '../../core/people/SupabaseAuthService.ts'
import { EmailAlreadyRegisteredError, EmailConfirmationRequiredError } from '../../core/people/signInErrors.ts'
import { openEmailAlreadyRegisteredDialog } from './EmailAlreadyRegisteredDialog.tsx'
import { openEmailConfirmationDialog } from './EmailConfirmationDialog.tsx'
import { enterApp } from './enterApp.ts'
import { tellSignInFailure } from './tellSignInFailure.ts'
import { isAddress, typedIn } from './useSubmit.ts'

export const shortestPassword = 6

/** `signInInstead` is called with the address when it has an account already. */
export async function submitSignUp(
  store: Store,
  form: FormData,
  signInInstead: (email: string) => void,
): Promise<void> {
  const name = typedIn(form, 'name').trim()
  const email = typedIn(form, 'email').trim().toLowerCase()
  const password = typedIn(form, 'password')
  const mistake = mistakeIn({ name, email, password, confirmation: typedIn(form, 'confirmation') })
  if (mistake) return showErrorSnackBar(mistake)
  const goOnIf = (signsIn: boolean) => signsIn && signInInstead(email)
  try {
    await enterApp(store, await store.get(authServiceCell).signUp(name, email, password))
  } catch (error) {
    if (error instanceof EmailConfirmationRequiredError) void openEmailConfirmationDialog(email).then(goOnIf)
    else if (error instanceof EmailAlreadyRegisteredError) void openEmailAlreadyRegisteredDialog().then(goOnIf)
    else tellSignInFailure(error, 'فشل إنشاء الحساب. يرجى المحاولة مرة أخرى.')
  }
}

interface SignUpWords {
  name: string
  email: string
  password: string
  confirmation: string
}

function mistakeIn({ name, email, password, confirmation }: SignUpWords): string | undefined {
  if (!name) return 'أدخل اسمك الكامل'
  if (!isAddress(email)) return 'أدخل عنوان بريد إلكتروني صالح'
  if (password.length < shortestPassword) return 'يجب أن تكون كلمة المرور 6 أحرف على الأقل'
  if (password !== confirmation) return 'كلمات المرور غير متطابقة'
  return undefined
}
