import { useStore } from 'jotai'
import LockIcon from '~icons/ic/outline-lock'
import BoltIcon from '~icons/ic/round-bolt'
import ShieldIcon from '~icons/ic/round-security'
import { showErrorSnackBar, showSuccessSnackBar } from '../../app/messages/snackBars.ts'
import { replaceAllPages } from '../../app/navigation/openPages.ts'
import { leaveSession } from '../../app/start/leaveSession.ts'
import { PrimaryActionButton } from '../../app/widgets/buttons/PrimaryActionButton.tsx'
import type { Store } from '../../core/backend/session.ts'
import { authControllerCell } from '../../core/people/AuthController.ts'
import { authServiceCell } from '../../core/people/SupabaseAuthService.ts'
import { AccountBannedError, NotSignedInError, SessionEndedError } from '../../core/people/signInErrors.ts'
import { NewPasswordFields, newPasswordIn } from './NewPasswordFields.tsx'
import styles from './PasswordForm.module.css'
import { PasswordScreenFrame } from './PasswordScreenFrame.tsx'
import { signInFailureText } from './tellSignInFailure.ts'
import { useSubmit } from './useSubmit.ts'

/** A user who has signed up with Google and has no password chooses one here before the app opens. */
export function SecureAccountScreen() {
  const store = useStore()
  const { isBusy, submit } = useSubmit((form) => setFirstPassword(store, form))
  return (
    <PasswordScreenFrame
      icon={ShieldIcon}
      title="أمن حسابك"
      introduction={
        <>
          <strong className={styles.chip}>خطوة أخيرة لحماية حسابك</strong>
          <p>بما أنك سجلت الدخول عبر Google، يرجى تعيين كلمة مرور لحسابك لضمان أعلى مستويات الأمان والوصول الكامل.</p>
        </>
      }
      footer={
        <p className={styles.note}>
          <BoltIcon width={14} height={14} />
          خطوة واحدة فقط تفصلك عن البداية
        </p>
      }
    >
      <form className={styles.form} noValidate onSubmit={submit}>
        <NewPasswordFields />
        <PrimaryActionButton sends label="حفظ وتأمين الحساب" icon={LockIcon} isLoading={isBusy} />
      </form>
    </PasswordScreenFrame>
  )
}

async function setFirstPassword(store: Store, form: FormData): Promise<void> {
  const typed = newPasswordIn(form, 'يجب أن تكون كلمة المرور ٦ أحرف على الأقل')
  if ('mistake' in typed) return showErrorSnackBar(typed.mistake)
  try {
    await store.get(authServiceCell).setPassword(typed.password)
    await store.get(authControllerCell).refreshAllUsers()
    showSuccessSnackBar('تم تعيين كلمة المرور بنجاح!', 'var(--primary)')
    await replaceAllPages('taveloShell', { adminMode: false, askForName: false })
  } catch (error) {
    // A password that was chosen on another phone has ended the session of this one.
    if (error instanceof NotSignedInError) return leaveSession(new SessionEndedError())
    if (error instanceof AccountBannedError) return leaveSession(error)
    showErrorSnackBar(`فشل تعيين كلمة المرور: ${signInFailureText(error, 'حاول مرة أخرى')}`)
  }
}
