import { useAtom, useAtomValue } from 'jotai'
import { useDeferredValue, useEffect, useState } from 'react'
import { ExpectedPage } from '../../app/navigation/ExpectedPage.tsx'
import { openPage } from '../../app/navigation/openPages.ts'
import { AuthCreditsFooter } from '../../app/widgets/AuthCreditsFooter.tsx'
import { AccountFrozenError } from '../../core/people/signInErrors.ts'
import { whySignedOutCell } from '../../core/start/whySignedOutCell.ts'
import { openAccountFrozenDialog } from './AccountFrozenDialog.tsx'
import { askForAdminAccess } from './AdminAccessDialog.tsx'
import { type AuthMode, AuthModeToggle } from './AuthModeToggle.tsx'
import styles from './AuthScreen.module.css'
import { BrandHeader } from './BrandHeader.tsx'
import { doorNews, doorNewsCell } from './doorNewsCell.ts'
import { GoogleSignInButton } from './GoogleSignInButton.tsx'
import { LoginForm } from './LoginForm.tsx'
import { SignUpForm } from './SignUpForm.tsx'
import { googleFailure, tellSignInFailure } from './tellSignInFailure.ts'
import { useGoogle } from './useGoogle.ts'
import { useHiddenEntry } from './useHiddenEntry.ts'

const googleRelease = 5000

/** The door of the app: everybody who is not signed in begins here. */
export function AuthScreen() {
  const [mode, setMode] = useState<AuthMode>('login')
  const news = useAtomValue(doorNewsCell)
  const whySignedOut = useWhySignedOut()
  // The first frame draws what one sees first.
  const showsRest = useDeferredValue(true, false)
  const [knownEmail, setKnownEmail] = useState('')
  const google = useGoogle('google', googleRelease, (error) => tellSignInFailure(error, googleFailure))
  const entry = useHiddenEntry(async () => {
    if (await askForAdminAccess()) void openPage('adminLogin', { step: 'email' })
  })

  return (
    <main className={styles.screen} dir="rtl">
      <BrandHeader entry={entry} />
      <section className={styles.card}>
        {news && (
          <p className={styles.news} data-news={news} role="status">
            {doorNews[news]}
          </p>
        )}
        {whySignedOut && (
          <p className={styles.news} role="status">
            {whySignedOut}
          </p>
        )}
        <AuthModeToggle mode={mode} onChange={setMode} />
        <GoogleSignInButton isBusy={google.isBusy} onTap={google.open} />
        <p className={styles.or}>أو</p>
        {/* Both stay, so that nothing typed is lost on the way from one to the other. */}
        <div className={styles.panel} hidden={mode !== 'login'}>
          <LoginForm key={knownEmail} email={knownEmail} />
        </div>
        <div className={styles.panel} hidden={mode !== 'signUp'}>
          {showsRest && (
            <SignUpForm
              onSignInInstead={(email) => {
                setKnownEmail(email)
                setMode('login')
              }}
            />
          )}
        </div>
      </section>
      {showsRest && <AuthCreditsFooter />}
      <ExpectedPage name="taveloShell" />
      <ExpectedPage name="clientHouses" />
    </main>
  )
}

/** The reason why the user is not in any more. That an account is frozen needs more words than a line has. */
function useWhySignedOut(): string | undefined {
  const [reason, setReason] = useAtom(whySignedOutCell)
  const isFrozen = reason instanceof AccountFrozenError
  useEffect(() => {
    if (!isFrozen) return
    setReason(undefined)
    void openAccountFrozenDialog(reason.message)
  }, [isFrozen, reason, setReason])
  return isFrozen ? undefined : reason?.message
}
