import type { Page } from 'playwright-core'

/** A phone needs some seconds to scale down a large photo. Here it takes until the returned function is called. */
export async function holdPictures(page: Page): Promise<() => Promise<unknown>> {
  await page.evaluate(() => {
    const make = createImageBitmap
    const held = new Promise((resolve) => addEventListener('made', resolve, { once: true }))
    Object.assign(window, { createImageBitmap: (file: Blob) => held.then(() => make(file)) })
  })
  return () => page.evaluate(() => dispatchEvent(new Event('made')))
}
