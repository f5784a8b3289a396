import readCode from 'jsqr'

/** Wide enough for a code that fills a third of the picture. */
const side = 480
const pixels = new OffscreenCanvas(side, side).getContext('2d', { willReadFrequently: true })

/** Answers each picture with the text of the code in it, or with an empty one. */
addEventListener('message', ({ data: picture }: MessageEvent<ImageBitmap>) => {
  pixels?.drawImage(picture, 0, 0, side, side)
  picture.close()
  const image = pixels?.getImageData(0, 0, side, side)
  // The codes of this app are dark on white.
  const found = image && readCode(image.data, side, side, { inversionAttempts: 'dontInvert' })
  postMessage(found?.data ?? '')
})
