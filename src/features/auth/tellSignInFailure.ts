import { showErrorSnackBar } from '../../app/messages/snackBars.ts'
import { isSilence } from '../../core/backend/failureText.ts'
import { NoConnectionError } from '../../core/backend/needNetwork.ts'
import { AccountBannedError, AccountFrozenError } from '../../core/people/signInErrors.ts'
import { openAccountFrozenDialog } from './AccountFrozenDialog.tsx'

/** Says why nobody came in. What the user could not do anything about is told with the given words. */
export function tellSignInFailure(error: unknown, otherwise: string): void {
  if (error instanceof AccountFrozenError) void openAccountFrozenDialog(error.message)
  else if (error instanceof AccountBannedError || error instanceof NoConnectionError) showErrorSnackBar(error.message)
  // The password may have been right, and the network gone before the account was read.
  else showErrorSnackBar(isSilence(error) ? new NoConnectionError().message : otherwise)
}

export const googleFailure = 'حدث خطأ أثناء تسجيل الدخول عبر Google'
