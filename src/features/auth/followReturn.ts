import type { User } from '@supabase/supabase-js'
import { showErrorSnackBar, showSuccessSnackBar } from '../../app/messages/snackBars.ts'
import { replaceAll, replaceAllPages } from '../../app/navigation/openPages.ts'
import { returnVisit } from '../../app/start/returnVisit.ts'
import { presentSession, type Store } from '../../core/backend/session.ts'
import { defaultName } from '../../core/people/nameChange.ts'
import {
  authServiceCell,
  type Entrance,
  type LinkTokens,
  type ReturnPurpose,
} from '../../core/people/SupabaseAuthService.ts'
import { AccountBannedError, NotSignedInError } from '../../core/people/signInErrors.ts'
import { signUpsHere } from '../../core/people/signUpsHere.ts'
import { storedSession } from '../../core/people/storedSession.ts'
import { AppError } from '../../core/tools/AppError.ts'
import { type DoorNews, doorNewsCell } from './doorNewsCell.ts'
import { enterApp } from './enterApp.ts'
import { googleFailure, tellSignInFailure, tryAgain } from './tellSignInFailure.ts'

type Open = () => Promise<void>

/** Goes on after the user has come back from Google's page or from a mail. When this raises, it may be called again. */
export async function followReturn(store: Store): Promise<void> {
  const { purpose, code, link, error } = returnVisit
  // Nothing to follow, and no word why: the page was loaded anew, or the address kept.
  const isEmpty = !code && !link && !error
  const open = isEmpty ? openStart : await follow[purpose](store)
  if (!open) return
  returnVisit.end()
  await open()
}

/** Where each way back leads; nowhere once the page for a new password is open, since the visit goes on there. */
const follow: Record<ReturnPurpose, (store: Store) => Promise<Open | undefined>> = {
  google: async (store) =>
    (await isRedeemed(store))
      ? enter(store, (entrance) => enterApp(store, askingForName(entrance)), openDoor, googleFailure)
      : notRedeemed.google,
  admin: async (store) =>
    (await isRedeemed(store))
      ? enter(
          store,
          (entrance) => openAdminDoor(store, entrance),
          () => openAdminLogin('google'),
          googleFailure,
        )
      : notRedeemed.admin,

  confirm: async (store) => {
    const { link } = returnVisit
    const auth = store.get(authServiceCell)
    const account = link && (await auth.accountOf(link))
    if (!account) return () => openDoorWith('linkUsedUp')
    const signUp = signUpsHere.find(account.email)
    if (signUp?.name !== undefined) return openNewPassword(store, link, account)
    if (signUp) {
      await auth.signInBy(link)
      return enter(
        store,
        (entrance) => enterApp(store, entrance),
        () => openDoorWith('confirmed'),
        tryAgain,
      )
    }
    // The link may have been opened before, and its session be the one in which he works.
    if (storedSession()?.userId !== account.id) auth.closeLink(link)
    return () => openDoorWith('confirmed')
  },

  reset: async (store) => {
    const { link } = returnVisit
    const account = link && (await store.get(authServiceCell).accountOf(link))
    return account ? openNewPassword(store, link, account) : () => replaceAllPages('resetPassword', {})
  },
}

const isRedeemed = async (store: Store) =>
  returnVisit.code !== null && (await store.get(authServiceCell).redeem(returnVisit.code))

/**
 * The link stays in the address until a new password is there: the phone may load the page anew meanwhile. The password
 * of somebody else who may have signed up first doesn't wait for that: the link has just confirmed the address for him.
 */
async function openNewPassword(store: Store, link: LinkTokens, { email }: User): Promise<undefined> {
  const name = signUpsHere.find(email)?.name
  if (name !== undefined) await store.get(authServiceCell).dropFirstPassword(link, name)
  await replaceAllPages('resetPassword', { account: email })
}

/** Google does not always know the user's name. */
const askingForName = ({ user, isNew }: Entrance): Entrance => ({
  user,
  isNew: isNew || !user.name || user.name === defaultName,
})

/** An account that was chosen, or a link that was touched, a second time. */
const openStart = () => replaceAllPages('splash')

const notRedeemed: Record<'google' | 'admin', Open> = {
  google: async () => {
    if (storedSession()) return openStart()
    await openDoor()
    tellWhyNot(googleFailure)
  },
  admin: async () => {
    await openAdminLogin('google')
    tellWhyNot(adminFailure)
  },
}

const adminFailure = 'فشل تسجيل الدخول بحساب Google'

const openDoor = () => replaceAllPages('auth')

/** A link that signs nobody in leaves the signed-in user where he was. */
function openDoorWith(news: DoorNews): Promise<void> {
  if (storedSession()) return openStart()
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
    const entrance = await (returnVisit.link ? auth.enter() : auth.enterByGoogle())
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
  if (error !== 'access_denied') tellSignInFailure(reasons.get(error) ?? error, failure)
}

/** After five minutes the service takes neither Google's answer nor the code that it has made of it. */
const lateAnswer = new AppError('لم يكتمل تسجيل الدخول عبر Google. حاول مرة أخرى.')
const reasons = new Map<string | null, AppError>([
  ['user_banned', new AccountBannedError()],
  ['bad_oauth_state', lateAnswer],
  [null, lateAnswer],
])
