import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { scalePicture } from './scalePicture.ts'

const longestSide = 1920
const quality = 0.7

/** Makes a big photo smaller, so that it gets through a poor network. A file that can't be read stays as it is. */
export async function compressForUpload(file: Blob): Promise<Blob> {
  const size = file.size / 1024
  if (size < 300) {
    log(`Image is small (${size.toFixed(0)}KB), skipping compression`)
    return file
  }
  try {
    const compressed = await scalePicture(file, longestSide, quality)
    const newSize = compressed.size / 1024
    const saved = (1 - newSize / size) * 100
    log(`Image compressed: ${size.toFixed(0)}KB → ${newSize.toFixed(0)}KB (saved ${saved.toFixed(0)}%)`)
    return compressed
  } catch (error) {
    log(`Compression failed, using original: ${errorText(error)}`)
    return file
  }
}
