import type { Page } from 'playwright-core'

/** A large photo takes a phone some seconds to make smaller: here until the returned function is called. */
export async function holdPictures(page: Page): Promise<() => Promise<unknown>> {
  await page.evaluate(() => {
    const make = createImageBitmap
    const held = new Promise((resolve) => addEventListener('made', resolve, { once: true }))
    Object.assign(window, { createImageBitmap: (file: Blob) => held.then(() => make(file)) })
  })
  return () => page.evaluate(() => dispatchEvent(new Event('made')))
}
