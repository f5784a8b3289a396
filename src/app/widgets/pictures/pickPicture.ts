import { scalePicture } from '../../../core/pictures/scalePicture.ts'

interface PictureWishes {
  longestSide: number
  /** From 0 to 1. */
  quality: number
}

/**
 * Returns a picture from the phone's gallery, or `undefined` when the user cancels. Call it on a tap. Raises when the
 * file is no picture.
 */
export async function pickPicture({ longestSide, quality }: PictureWishes): Promise<Blob | undefined> {
  const file = await pickFile()
  return file && scalePicture(file, longestSide, quality)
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
