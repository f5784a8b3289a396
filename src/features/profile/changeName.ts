import type { Store } from '../../core/backend/session.ts'
import { authControllerCell } from '../../core/people/AuthController.ts'
import { tellOutcome } from './tellOutcome.ts'

export function changeName(store: Store, name: string): Promise<void> {
  return tellOutcome(store, { done: 'تم تحديث الاسم!', failed: 'فشل تحديث الاسم: ' }, () =>
    store.get(authControllerCell).updateProfile(new Date(), name),
  )
}
