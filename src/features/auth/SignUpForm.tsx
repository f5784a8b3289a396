import { useStore } from 'jotai'
import { useState } from 'react'
import LockIcon from '~icons/ic/outline-lock'
import JoinIcon from '~icons/ic/round-how-to-reg'
import PersonIcon from '~icons/ic/round-person-outline'
import { IconTextField } from '../../app/widgets/fields/IconTextField.tsx'
import { PasswordField } from '../../app/widgets/fields/PasswordField.tsx'
import { AuthActionButton } from './AuthActionButton.tsx'
import styles from './AuthScreen.module.css'
import { EmailField } from './EmailField.tsx'
import { shortestPassword, submitSignUp } from './submitSignUp.ts'
import { useSubmit } from './useSubmit.ts'

export function SignUpForm({ onSignInInstead }: { onSignInInstead: (email: string) => void }) {
  const store = useStore()
  const [passwordLength, setPasswordLength] = useState(0)
  const { isBusy, submit } = useSubmit((form) => submitSignUp(store, form, onSignInInstead))
  return (
    <form className={styles.form} noValidate onSubmit={submit}>
      <IconTextField label="الاسم الكامل" icon={PersonIcon} name="name" autoComplete="name" />
      <EmailField />
      <PasswordField
        label="كلمة المرور"
        icon={LockIcon}
        name="password"
        autoComplete="new-password"
        onChange={(event) => setPasswordLength(event.target.value.length)}
      />
      <PasswordField label="تأكيد كلمة المرور" icon={LockIcon} name="confirmation" autoComplete="new-password" />
      {passwordLength > 0 && passwordLength < shortestPassword && <p className={styles.hint}>6 أحرف على الأقل</p>}
      <AuthActionButton label="إنشاء حساب" icon={JoinIcon} isBusy={isBusy} />
    </form>
  )
}
