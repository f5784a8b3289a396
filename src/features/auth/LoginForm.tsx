import { useStore } from 'jotai'
import LockIcon from '~icons/ic/outline-lock'
import ForwardIcon from '~icons/ic/round-arrow-back'
import { openPage } from '../../app/navigation/openPages.ts'
import { PasswordField } from '../../app/widgets/fields/PasswordField.tsx'
import { AuthActionButton } from './AuthActionButton.tsx'
import styles from './AuthScreen.module.css'
import { EmailField } from './EmailField.tsx'
import { submitLogin } from './submitLogin.ts'
import { useSubmit } from './useSubmit.ts'

export function LoginForm({ email }: { email: string }) {
  const store = useStore()
  const { isBusy, submit } = useSubmit((form) => submitLogin(store, form))
  return (
    <form className={styles.form} noValidate onSubmit={submit}>
      <EmailField defaultValue={email} />
      <PasswordField label="كلمة المرور" icon={LockIcon} name="password" autoComplete="current-password" />
      <button type="button" className={styles.forgotten} onClick={() => void openPage('passwordResetRequest')}>
        نسيت كلمة المرور؟
      </button>
      <AuthActionButton label="تسجيل الدخول" icon={ForwardIcon} isBusy={isBusy} />
    </form>
  )
}
