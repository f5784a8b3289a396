import { useStore } from 'jotai'
import LockIcon from '~icons/ic/round-lock'
import LoginIcon from '~icons/ic/round-login'
import { showErrorSnackBar } from '../../app/messages/snackBars.ts'
import { PrimaryActionButton } from '../../app/widgets/buttons/PrimaryActionButton.tsx'
import { PasswordField } from '../../app/widgets/fields/PasswordField.tsx'
import type { Store } from '../../core/backend/session.ts'
import { authServiceCell } from '../../core/people/SupabaseAuthService.ts'
import styles from './AdminLoginScreen.module.css'
import { EmailField } from './EmailField.tsx'
import { openAdminPanel } from './openAdminPanel.ts'
import { tellSignInFailure, tryAgain } from './tellSignInFailure.ts'
import { typedIn, useSubmit } from './useSubmit.ts'

export function AdminEmailForm() {
  const store = useStore()
  const { isBusy, submit } = useSubmit((form) => signIn(store, form))
  return (
    <form className={styles.form} noValidate onSubmit={submit}>
      <EmailField accentColor="var(--violet)" />
      <PasswordField
        label="كلمة المرور"
        icon={LockIcon}
        accentColor="var(--violet)"
        name="password"
        autoComplete="current-password"
      />
      <PrimaryActionButton sends label="تسجيل الدخول" icon={LoginIcon} color="var(--violet)" isLoading={isBusy} />
    </form>
  )
}

async function signIn(store: Store, form: FormData): Promise<void> {
  const email = typedIn(form, 'email').trim().toLowerCase()
  const password = typedIn(form, 'password')
  if (!email || !password) return showErrorSnackBar('يرجى ملء جميع الحقول')
  if (!email.includes('@')) return showErrorSnackBar('أدخل عنوان بريد إلكتروني صالح')
  try {
    const admin = await store.get(authServiceCell).adminSignInWithPassword(email, password)
    if (admin) await openAdminPanel(store, admin)
    else showErrorSnackBar('هذا الحساب ليس مشرفاً')
  } catch (error) {
    tellSignInFailure(error, tryAgain)
  }
}
