import { useRef } from 'react'
import { pickPicture } from '../../../app/widgets/pictures/pickPicture.ts'
import { attempt } from '../../../core/tools/attempt.ts'
import type { ListingPhoto } from './ListingPhoto.ts'

/** Lets the owner pick one photo at a time from his gallery. */
export function usePhotoPicker() {
  const isPicking = useRef(false)
  return async (take: (photo: ListingPhoto) => void): Promise<void> => {
    if (isPicking.current) return
    isPicking.current = true
    await attempt('Image picker error: ', async () => {
      const file = await pickPicture({ longestSide: 1920, quality: 0.85 })
      if (file) take({ id: crypto.randomUUID(), file })
    })
    isPicking.current = false
  }
}
