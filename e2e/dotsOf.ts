import type { Page } from 'playwright-core'

type Range = readonly [least: number, most: number]
type Color = Record<'red' | 'green' | 'blue', Range>

/**
 * Counts the pixels of a picture whose colour lies within these bounds. The page decodes the picture, since Node.js
 * can't.
 */
export function dotsOf(page: Page, picture: Buffer, { red, green, blue }: Color): Promise<number> {
  return page.evaluate(
    async ([data, ...bounds]) => {
      const bytes = Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0))
      const image = await createImageBitmap(new Blob([bytes]))
      const brush = new OffscreenCanvas(image.width, image.height).getContext('2d')
      brush?.drawImage(image, 0, 0)
      const parts = brush?.getImageData(0, 0, image.width, image.height).data ?? []
      const isWithin = ([least, most]: Range, part = 0) => least <= part && part <= most
      let count = 0
      for (let at = 0; at < parts.length; at += 4) {
        if (bounds.every((range, color) => isWithin(range, parts[at + color]))) count += 1
      }
      return count
    },
    [picture.toString('base64'), red, green, blue] as const,
  )
}
