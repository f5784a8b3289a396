import { showErrorSnackBar, showSuccessSnackBar } from '../../app/messages/snackBars.ts'
import { fetchPage, replaceAll, replaceAllPages } from '../../app/navigation/openPages.ts'
import { returnVisit } from '../../app/start/returnVisit.ts'
import { presentSession, type Store } from '../../core/backend/session.ts'
import { defaultName } from '../../core/people/nameChange.ts'
import { authServiceCell, type Entrance, type ReturnPurpose } from '../../core/people/SupabaseAuthService.ts'
import { secondSignUp } from '../../core/people/secondSignUp.ts'
import { AccountBannedError, NotSignedInError } from '../../core/people/signInErrors.ts'
import { storedSession } from '../../core/people/storedSession.ts'
import { AppError } from '../../core/tools/AppError.ts'
import { type DoorNews, doorNewsCell } from './doorNewsCell.ts'
import { enterApp } from './enterApp.ts'
import { googleFailure, tellSignInFailure, tryAgain } from './tellSignInFailure.ts'

type Open = () => Promise<void>

/**
 * Goes on after the user has come back from Google's page or from a mail. When this raises, it may be called again. A
 * link that this browser cannot redeem signs nobody in: a session that is found then was there before.
 */
export async function followReturn(store: Store): Promise<void> {
  const { purpose, code, error } = returnVisit
  if (purpose === 'reset' && code && !(await fetchNewPassword())) return
  // Nothing to redeem, and no word why: the page was loaded anew, or the address kept.
  const isEmpty = !code && !error
  // An earlier try may have got further than the code, which is good for one time only.
  const isRedeemed = code !== null && (isHalfDone() || (await store.get(authServiceCell).redeem(code)))
  if (isRedeemed && isHalfDone() && !(await fetchNewPassword())) return
  const open = isEmpty ? openStart : await (isRedeemed ? redeemed[purpose](store) : notRedeemed[purpose])
  returnVisit.end()
  await open()
}

const redeemed: Record<ReturnPurpose, (store: Store) => Promise<Open>> = {
  google: (store) => enter(store, (entrance) => enterApp(store, askingForName(entrance)), openDoor, googleFailure),
  confirm: async (store) => {
    if (await store.get(authServiceCell).dropFirstPassword()) return openNewPassword
    return enter(
      store,
      (entrance) => enterApp(store, entrance),
      () => openDoorWith('confirmed'),
      tryAgain,
    )
  },
  reset: async () => openNewPassword,
  admin: (store) =>
    enter(
      store,
      (entrance) => openAdminDoor(store, entrance),
      () => openAdminLogin('google'),
      googleFailure,
    ),
}

/**
 * The page for a new password must be there before the code is used up, or the first password dropped: neither can be
 * done again. After an update the page may come with the newer build alone, with which the app is then loaded anew, code
 * and all.
 */
const fetchNewPassword = () =>
  fetchPage(
    { name: 'resetPassword', parameters: { isExpired: false } },
    {
      isReplaced: true,
      tell(failure) {
        throw new AppError(failure)
      },
    },
  )

const openNewPassword = () => replaceAllPages('resetPassword', { isExpired: false })

/** The link has signed its user in, but the first password of his account may still be good. */
const isHalfDone = () =>
  returnVisit.purpose === 'confirm' && secondSignUp.nameFor(storedSession()?.userId) !== undefined

/** Google does not always know the user's name. */
const askingForName = ({ user, isNew }: Entrance): Entrance => ({
  user,
  isNew: isNew || !user.name || user.name === defaultName,
})

/** An account that was chosen, or a link that was touched, a second time. */
const openStart = () => replaceAllPages('splash')

const notRedeemed: Record<ReturnPurpose, Open> = {
  google: async () => {
    if (storedSession()) return openStart()
    await openDoor()
    tellWhyNot(googleFailure)
  },
  // The link has proven the address before it led here, whatever this browser can do with the code.
  confirm: () => (storedSession() ? openStart() : openDoorWith(returnVisit.error ? 'linkUsedUp' : 'confirmed')),
  reset: () => replaceAllPages('resetPassword', { isExpired: true, isFromElsewhere: !returnVisit.error }),
  admin: async () => {
    await openAdminLogin('google')
    tellWhyNot(adminFailure)
  },
}

const adminFailure = 'فشل تسجيل الدخول بحساب Google'

const openDoor = () => replaceAllPages('auth')

function openDoorWith(news: DoorNews): Promise<void> {
  presentSession.store().set(doorNewsCell, news)
  return openDoor()
}

const openAdminLogin = (step: 'google' | 'pin') =>
  replaceAll([
    { name: 'auth', parameters: {} },
    { name: 'adminLogin', parameters: { step } },
  ])

/** The account may be refused, or the backend out of reach: then nobody is in, and the way leads back. */
async function enter(
  store: Store,
  goOn: (entrance: Entrance) => Promise<void>,
  goBack: Open,
  failure: string,
): Promise<Open> {
  const auth = store.get(authServiceCell)
  try {
    const entrance = await auth.enter()
    if (entrance) return () => goOn(entrance)
    throw new NotSignedInError()
  } catch (error) {
    await auth.signOut()
    return async () => {
      await goBack()
      tellSignInFailure(error, failure)
    }
  }
}

async function openAdminDoor(store: Store, { user }: Entrance): Promise<void> {
  const isAdmin = user.role === 'admin'
  if (!isAdmin) await store.get(authServiceCell).signOut()
  await openAdminLogin(isAdmin ? 'pin' : 'google')
  if (isAdmin) showSuccessSnackBar('تم تسجيل الدخول بحساب Google — أدخل رمز المشرف')
  else showErrorSnackBar('هذا الحساب ليس مشرفاً. يرجى استخدام حساب مشرف.')
}

/** A user who has given up on Google's page needs no message. */
function tellWhyNot(failure: string): void {
  const { error } = returnVisit
  if (error !== 'access_denied') tellSignInFailure(error === 'user_banned' ? new AccountBannedError() : error, failure)
}
