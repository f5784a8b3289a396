import { showErrorSnackBar, showSuccessSnackBar } from '../../app/messages/snackBars.ts'
import { replaceAll, replaceAllPages } from '../../app/navigation/openPages.ts'
import { returnVisit } from '../../app/start/returnVisit.ts'
import type { Store } from '../../core/backend/session.ts'
import { defaultName } from '../../core/people/nameChange.ts'
import { authServiceCell, type Entrance, type ReturnPurpose } from '../../core/people/SupabaseAuthService.ts'
import { AccountBannedError } from '../../core/people/signInErrors.ts'
import { enterApp } from './enterApp.ts'
import { googleFailure, tellSignInFailure } from './tellSignInFailure.ts'

type Open = () => Promise<void>

/**
 * Goes on where somebody left the app. A link that this browser has not redeemed signs nobody in: a session that is
 * found then belongs to whoever was signed in before.
 */
export async function followReturn(store: Store, isRedeemed: boolean): Promise<void> {
  const { purpose } = returnVisit
  const open = returnVisit.isEmpty()
    ? () => replaceAllPages('splash')
    : await (isRedeemed ? redeemed[purpose](store) : notRedeemed[purpose])
  returnVisit.end()
  await open()
}

const redeemed: Record<ReturnPurpose, (store: Store) => Promise<Open>> = {
  google: (store) => enter(store, (entrance) => enterApp(store, askingForName(entrance)), openDoor),
  confirm: (store) => enter(store, (entrance) => enterApp(store, entrance), openDoor),
  reset: async () => () => replaceAllPages('resetPassword', { isExpired: false }),
  admin: (store) =>
    enter(
      store,
      (entrance) => openAdminDoor(store, entrance),
      () => openAdminLogin('google'),
    ),
}

/** Google does not always know what somebody is called. */
const askingForName = ({ user, isNew }: Entrance): Entrance => ({
  user,
  isNew: isNew || !user.name || user.name === defaultName,
})

const notRedeemed: Record<ReturnPurpose, Open> = {
  google: async () => {
    await openDoor()
    tellWhyNot(googleFailure)
  },
  // The address may be confirmed all the same: the start finds out who is signed in.
  confirm: () => replaceAllPages('splash'),
  reset: () => replaceAllPages('resetPassword', { isExpired: true }),
  admin: async () => {
    await openAdminLogin('google')
    tellWhyNot(adminFailure)
  },
}

const adminFailure = 'فشل تسجيل الدخول بحساب Google'

const openDoor = () => replaceAllPages('auth')

const openAdminLogin = (step: 'google' | 'pin') =>
  replaceAll([
    { name: 'auth', parameters: {} },
    { name: 'adminLogin', parameters: { step } },
  ])

/** The account may be refused, or the backend out of reach: then the way leads back to where it began. */
async function enter(store: Store, goOn: (entrance: Entrance) => Promise<void>, goBack: Open): Promise<Open> {
  try {
    const entrance = await store.get(authServiceCell).enter()
    if (entrance) return () => goOn(entrance)
    throw new Error('The account has no row')
  } catch (error) {
    return async () => {
      await goBack()
      tellSignInFailure(error, googleFailure)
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

/** Who has given up on Google's page needs no message. */
function tellWhyNot(failure: string): void {
  const { error } = returnVisit
  if (error !== 'access_denied') tellSignInFailure(error === 'user_banned' ? new AccountBannedError() : error, failure)
}
