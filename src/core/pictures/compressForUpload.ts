import { errorText } from '../attempt.ts'
import { log } from '../log.ts'

const longestSide = 1920
const quality = 0.7

/** A big photo is made smaller, so that it also goes out over a poor network. What cannot be read goes as it is. */
export async function compressForUpload(file: Blob): Promise<Blob> {
  const size = file.size / 1024
  if (size < 300) {
    log(`Image is small (${size.toFixed(0)}KB), skipping compression`)
    return file
  }
  try {
    const compressed = await encode(await draw(file))
    const newSize = compressed.size / 1024
    const saved = (1 - newSize / size) * 100
    log(`Image compressed: ${size.toFixed(0)}KB → ${newSize.toFixed(0)}KB (saved ${saved.toFixed(0)}%)`)
    return compressed
  } catch (error) {
    log(`Compression failed, using original: ${errorText(error)}`)
    return file
  }
}

/** The photo upright, and never larger than it was. */
async function draw(file: Blob): Promise<HTMLCanvasElement> {
  const picture = await createImageBitmap(file, { imageOrientation: 'from-image' })
  const scale = Math.min(1, longestSide / Math.max(picture.width, picture.height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * scale)
  canvas.height = Math.round(picture.height * scale)
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  return canvas
}

/** Browsers without a WebP encoder answer a PNG, which is larger than the photo. */
async function encode(canvas: HTMLCanvasElement): Promise<Blob> {
  const webp = await toBlob(canvas, 'image/webp')
  return webp.type === 'image/webp' ? webp : toBlob(canvas, 'image/jpeg')
}

const toBlob = (canvas: HTMLCanvasElement, type: string) =>
  new Promise<Blob>((resolve, reject) =>
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(new Error('The picture is empty'))), type, quality),
  )
