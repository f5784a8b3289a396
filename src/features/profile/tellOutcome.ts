import { showErrorSnackBar, showSuccessSnackBar } from '../../app/messages/snackBars.ts'
import { failureText } from '../../core/backend/failureText.ts'
import { type Store, sessionEndCell } from '../../core/backend/session.ts'

interface Words {
  done: string
  /** Stands before what went wrong. */
  failed?: string
}

/**
 * Tells the user how something ended that he has asked for, unless he has signed out meanwhile. The step answers false
 * when he has thought better of it.
 */
export async function tellOutcome(store: Store, { done, failed = '' }: Words, step: () => Promise<unknown>) {
  const ended = store.get(sessionEndCell)
  try {
    const isDone = (await step()) !== false
    if (isDone && !ended.aborted) showSuccessSnackBar(done)
  } catch (error) {
    if (!ended.aborted) showErrorSnackBar(failed + failureText(error))
  }
}
