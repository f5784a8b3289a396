import { openEmailAlreadyRegisteredDialog } from '../../app/auth/EmailAlreadyRegisteredDialog.tsx'
import { openEmailConfirmationDialog } from '../../app/auth/EmailConfirmationDialog.tsx'
import { showErrorSnackBar } from '../../app/messages/snackBars.ts'
import { authServiceCell } from '../../core/services/SupabaseAuthService.ts'
import { EmailAlreadyRegisteredError, EmailConfirmationRequiredError } from '../../core/services/signInErrors.ts'
import type { Store } from '../../core/state/session.ts'
import { enterApp } from './enterApp.ts'
import { tellSignInFailure } from './tellSignInFailure.ts'
import { typedIn } from './useSubmit.ts'

export const shortestPassword = 6

/** Answers whether the user goes on to the sign-in. */
export async function submitSignUp(store: Store, form: FormData): Promise<boolean> {
  const name = typedIn(form, 'name').trim()
  const email = typedIn(form, 'email').trim().toLowerCase()
  const password = typedIn(form, 'password')
  const mistake = mistakeIn({ name, email, password, confirmation: typedIn(form, 'confirmation') })
  if (mistake) {
    showErrorSnackBar(mistake)
    return false
  }
  try {
    const entrance = await store.get(authServiceCell).signUp(name, email, password)
    if (entrance) await enterApp(store, entrance)
    else showErrorSnackBar('فشل إنشاء الحساب. يرجى المحاولة مرة أخرى.')
  } catch (error) {
    if (error instanceof EmailConfirmationRequiredError) return openEmailConfirmationDialog(email)
    if (error instanceof EmailAlreadyRegisteredError) return openEmailAlreadyRegisteredDialog()
    tellSignInFailure(error, 'حدث خطأ أثناء إنشاء الحساب')
  }
  return false
}

interface SignUpWords {
  name: string
  email: string
  password: string
  confirmation: string
}

function mistakeIn({ name, email, password, confirmation }: SignUpWords): string | undefined {
  if (!name) return 'أدخل اسمك الكامل'
  if (!email.includes('@')) return 'أدخل عنوان بريد إلكتروني صالح'
  if (password.length < shortestPassword) return 'يجب أن تكون كلمة المرور 6 أحرف على الأقل'
  if (password !== confirmation) return 'كلمات المرور غير متطابقة'
  return undefined
}
