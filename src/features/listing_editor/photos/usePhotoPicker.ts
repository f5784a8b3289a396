import { useRef } from 'react'
import { showErrorSnackBar } from '../../../app/messages/snackBars.ts'
import { pickPicture } from '../../../app/widgets/pictures/pickPicture.ts'
import { errorText } from '../../../core/tools/attempt.ts'
import { log } from '../../../core/tools/log.ts'
import type { ListingPhoto } from './ListingPhoto.ts'

/** Lets the owner pick one photo at a time from his gallery. */
export function usePhotoPicker() {
  const isPicking = useRef(false)
  return async (take: (photo: ListingPhoto) => void): Promise<void> => {
    if (isPicking.current) return
    isPicking.current = true
    try {
      const file = await pickPicture({ longestSide: 1920, quality: 0.85 })
      if (file) take({ id: crypto.randomUUID(), file })
    } catch (error) {
      log(`Image picker error: ${errorText(error)}`)
      showErrorSnackBar('تعذّر فتح الصورة')
    }
    isPicking.current = false
  }
}
