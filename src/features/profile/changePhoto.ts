import { pickPicture } from '../../app/pictures/pickPicture.ts'
import { paymentServiceCell } from '../../core/services/PaymentService.ts'
import { authControllerCell, currentUserIdCell } from '../../core/state/AuthController.ts'
import type { Store } from '../../core/state/session.ts'
import { tellOutcome } from './tellOutcome.ts'

/** Lets the user choose a photo of himself. `show` tells whether one is on its way. */
export async function changePhoto(store: Store, show: (isUploading: boolean) => void): Promise<void> {
  const picture = await pickPicture({ longestSide: 512, quality: 0.8 })
  const userId = store.get(currentUserIdCell)
  if (!picture || !userId) return
  show(true)
  await tellOutcome(store, { done: 'تم تحديث الصورة الشخصية!', failed: 'فشل تحديث الصورة: ' }, async () => {
    const url = await store.get(paymentServiceCell).uploadProfilePhoto(picture, userId)
    await store.get(authControllerCell).updateProfilePhoto(url)
  })
  show(false)
}
