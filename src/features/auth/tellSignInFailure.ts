import { showErrorSnackBar } from '../../app/messages/snackBars.ts'
import { isSilence } from '../../core/backend/failureText.ts'
import { NoConnectionError } from '../../core/backend/needNetwork.ts'
import { AccountFrozenError } from '../../core/people/signInErrors.ts'
import { AppError } from '../../core/tools/AppError.ts'
import { openAccountFrozenDialog } from './AccountFrozenDialog.tsx'

/** Says why nobody came in. What the user could not do anything about is told with the given words. */
export function tellSignInFailure(error: unknown, otherwise: string): void {
  if (error instanceof AccountFrozenError) void openAccountFrozenDialog(error.message)
  else showErrorSnackBar(signInFailureText(error, otherwise))
}

export function signInFailureText(error: unknown, otherwise: string): string {
  if (error instanceof AppError) return error.message
  // The password may have been right, and the network gone before the account was read.
  return isSilence(error) ? new NoConnectionError().message : otherwise
}

export const googleFailure = 'حدث خطأ أثناء تسجيل الدخول عبر Google'
/** Nothing is wrong with what the user has typed. */
export const tryAgain = 'تعذّر إتمام العملية. حاول مرة أخرى.'
