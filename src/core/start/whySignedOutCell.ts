import { atom } from 'jotai/vanilla'
import type { Store } from '../backend/session.ts'
import { forgetChatViews } from '../chat/LastViewedNotifier.ts'
import { SessionEndedError } from '../people/signInErrors.ts'
import type { AppError } from '../tools/AppError.ts'

/** Why the user was signed out without asking for it. The sign-in page shows it. */
export const whySignedOutCell = atom<AppError | undefined>(undefined)

/** Pass the store with which the sign-in page will be shown. */
export function tellWhySignedOut(store: Store, userId: string, reason: AppError): void {
  // The account may have been deleted on another device: then nothing of it may stay on this one.
  if (reason instanceof SessionEndedError) forgetChatViews(userId)
  store.set(whySignedOutCell, reason)
}
