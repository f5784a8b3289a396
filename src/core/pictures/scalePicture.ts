/** Turns a picture upright, makes it smaller if one side is too long, and removes what the camera has noted in it. */
export async function scalePicture(file: Blob, longestSide: number, quality: number): Promise<Blob> {
  const canvas = await draw(file, longestSide)
  // Browsers that can't write WebP return a PNG, which is larger than the photo.
  const webp = await encode(canvas, 'image/webp', quality)
  return webp.type === 'image/webp' ? webp : encode(canvas, 'image/jpeg', quality)
}

async function draw(file: Blob, longestSide: number): Promise<HTMLCanvasElement> {
  const picture = await createImageBitmap(file, { imageOrientation: 'from-image' })
  const scale = Math.min(1, longestSide / Math.max(picture.width, picture.height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * scale)
  canvas.height = Math.round(picture.height * scale)
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  return canvas
}

const encode = (canvas: HTMLCanvasElement, type: string, quality: number) =>
  new Promise<Blob>((resolve, reject) =>
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(new Error('The picture is empty'))), type, quality),
  )
