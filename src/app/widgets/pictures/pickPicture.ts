import { useAtomValue } from 'jotai'
import { atom } from 'jotai/vanilla'
import { deviceStore } from '../../../core/device/deviceStore.ts'
import { scalePicture } from '../../../core/pictures/scalePicture.ts'

interface PictureWishes {
  longestSide: number
  /** From 0 to 1. */
  quality: number
}

const inMakingCell = atom(0)

/**
 * Whether a picture that the user has chosen is still being made smaller, which takes some seconds for a large one. A
 * form that is sent meanwhile would leave it out.
 */
export const useIsMakingPicture = (): boolean => useAtomValue(inMakingCell, { store: deviceStore }) > 0

/**
 * Returns a picture from the phone's gallery, or `undefined` when the user cancels. Call it on a tap. Raises when the
 * file is no picture.
 */
export async function pickPicture({ longestSide, quality }: PictureWishes): Promise<Blob | undefined> {
  // Nobody waits for the choice itself: older browsers never tell that it was cancelled.
  const file = await pickFile()
  if (!file) return undefined
  deviceStore.set(inMakingCell, (count) => count + 1)
  try {
    return await scalePicture(file, longestSide, quality)
  } finally {
    deviceStore.set(inMakingCell, (count) => count - 1)
  }
}

function pickFile(): Promise<File | undefined> {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = 'image/*'
  input.hidden = true
  // If the field were not part of the page, the browser might forget it while the gallery is open.
  document.body.append(input)
  return new Promise<File | undefined>((resolve) => {
    input.addEventListener('change', () => resolve(input.files?.[0]))
    input.addEventListener('cancel', () => resolve(undefined))
    input.click()
  }).finally(() => input.remove())
}
