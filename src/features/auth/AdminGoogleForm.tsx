import { useStore } from 'jotai'
import { useState } from 'react'
import CheckIcon from '~icons/ic/round-check'
import FingerprintIcon from '~icons/ic/round-fingerprint'
import { showErrorSnackBar } from '../../app/messages/snackBars.ts'
import { PrimaryActionButton } from '../../app/widgets/buttons/PrimaryActionButton.tsx'
import { checkAdminPin } from '../../core/people/checkAdminPin.ts'
import { counted, countedAfter } from '../../core/tools/counted.ts'
import { plainDigits } from '../../core/tools/readNumbers.ts'
import styles from './AdminLoginScreen.module.css'
import { AdminPinPad } from './AdminPinPad.tsx'
import { openAdminPanel } from './openAdminPanel.ts'
import { PinAttempts } from './PinAttempts.ts'
import { tellSignInFailure, tryAgain } from './tellSignInFailure.ts'
import { useGoogle } from './useGoogle.ts'
import { typedIn, useSubmit } from './useSubmit.ts'

const googleRelease = 3000

/** An admin's Google account, and then the PIN that all admins share. */
export function AdminGoogleForm({ isLinked }: { isLinked: boolean }) {
  const store = useStore()
  const [attempts, setAttempts] = useState(PinAttempts.none)
  const google = useGoogle('admin', googleRelease, (error) => tellSignInFailure(error, tryAgain))

  const { isBusy, submit } = useSubmit(async (form) => {
    const pin = plainDigits(typedIn(form, 'pin').trim())
    const hindrance = whyNotYet(attempts, pin, isLinked)
    if (hindrance) return showErrorSnackBar(hindrance)
    try {
      const admin = await checkAdminPin(store, pin)
      if (admin) return await openAdminPanel(store, admin)
      const withThis = PinAttempts.withOneMore(attempts)
      setAttempts(withThis)
      showErrorSnackBar(
        PinAttempts.minutesToWait(withThis)
          ? 'تم قفل المحاولات لمدة 5 دقائق بسبب محاولات فاشلة متكررة'
          : `رمز المشرف غير صحيح (بقيت ${counted(PinAttempts.left(withThis), 'محاولة')})`,
      )
    } catch (error) {
      tellSignInFailure(error, tryAgain)
    }
  })

  return (
    <form className={styles.form} noValidate onSubmit={submit}>
      <button
        type="button"
        className={styles.google}
        data-linked={isLinked}
        disabled={google.isBusy || isBusy}
        onClick={google.open}
      >
        <span className={styles.googleSign}>{isLinked ? <CheckIcon width={20} height={20} /> : 'G'}</span>
        <strong>{isLinked ? 'تم الربط' : 'Google'}</strong>
        <small>{isLinked ? 'أدخل رمز المشرف أدناه' : 'تسجيل الدخول بحساب'}</small>
      </button>
      <AdminPinPad attempts={attempts} />
      <PrimaryActionButton
        sends
        label="دخول بالرمز"
        icon={FingerprintIcon}
        color="var(--violet)"
        isLoading={isBusy || google.isBusy}
      />
    </form>
  )
}

function whyNotYet(attempts: PinAttempts, pin: string, isLinked: boolean): string | undefined {
  const minutes = PinAttempts.minutesToWait(attempts)
  if (minutes) return `تم قفل المحاولات. حاول مرة أخرى بعد ${countedAfter(minutes, 'دقيقة')}`
  if (pin.length !== 4) return 'أدخل رمز المشرف المكون من 4 أرقام'
  return isLinked ? undefined : 'يرجى تسجيل الدخول بحساب Google أولاً'
}
