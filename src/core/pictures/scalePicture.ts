/** Turns a picture upright, makes it smaller if one side is too long, and removes what the camera has noted in it. */
export async function scalePicture(file: Blob, longestSide: number, quality: number): Promise<Blob> {
  const picture = await createImageBitmap(file)
  const scale = Math.min(1, longestSide / Math.max(picture.width, picture.height))
  const canvas = blank(Math.round(picture.width * scale), Math.round(picture.height * scale))
  const brush = canvas.getContext('2d')
  if (!brush) throw new Error('There is no memory for the picture')
  // In place of WebP Safari would write a PNG, which is larger than the photo and takes it more than a second.
  const isWebp = blank(1, 1).toDataURL('image/webp').startsWith('data:image/webp')
  // In a JPEG transparent parts turn black.
  brush.fillStyle = isWebp ? 'transparent' : 'white'
  brush.fillRect(0, 0, canvas.width, canvas.height)
  brush.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  return new Promise((resolve, reject) =>
    canvas.toBlob(
      (blob) => (blob ? resolve(blob) : reject(new Error('The picture is empty'))),
      isWebp ? 'image/webp' : 'image/jpeg',
      quality,
    ),
  )
}

const blank = (width: number, height: number) => Object.assign(document.createElement('canvas'), { width, height })
