import { scalePicture } from '../../../core/pictures/scalePicture.ts'

interface PictureWishes {
  longestSide: number
  /** From 0 to 1. */
  quality: number
}

/**
 * A picture from the phone's gallery, or nothing when the user thinks better of it. To be called by a tap. A file that
 * is no picture raises an error.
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
  // Outside of the page the browser may forget it while the gallery is open.
  document.body.append(input)
  return new Promise<File | undefined>((resolve) => {
    input.addEventListener('change', () => resolve(input.files?.[0]))
    input.addEventListener('cancel', () => resolve(undefined))
    input.click()
  }).finally(() => input.remove())
}
