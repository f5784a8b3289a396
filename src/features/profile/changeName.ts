import { authControllerCell } from '../../core/state/AuthController.ts'
import type { Store } from '../../core/state/session.ts'
import { tellOutcome } from './tellOutcome.ts'

export function changeName(store: Store, name: string): Promise<void> {
  return tellOutcome(store, { done: 'تم تحديث الاسم!', failed: 'فشل تحديث الاسم: ' }, () =>
    store.get(authControllerCell).updateProfile(new Date(), name),
  )
}
