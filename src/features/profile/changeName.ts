import { saveTyped } from '../../app/widgets/fields/unsavedText.ts'
import type { Store } from '../../core/backend/session.ts'
import { authControllerCell } from '../../core/people/AuthController.ts'
import { tellOutcome } from './tellOutcome.ts'

/** The field in which the user writes his name, wherever it stands. */
export const nameField = 'name'

export function changeName(store: Store, name: string): Promise<void> {
  return tellOutcome(store, { done: 'تم تحديث الاسم!', failed: 'فشل تحديث الاسم: ' }, () =>
    saveTyped(store, nameField, name, () => store.get(authControllerCell).updateProfile(new Date(), name)),
  )
}
