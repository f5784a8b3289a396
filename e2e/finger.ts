import type { Locator, Page } from 'playwright-core'

/** A finger on the screen. Unlike a mouse it scrolls, and pulls what the browser lets it pull. */
export async function fingerOn(page: Page, place: Locator) {
  const box = await place.boundingBox()
  if (!box) throw new Error('There is nothing to touch')
  const x = box.x + box.width / 2
  let y = box.y + box.height / 2
  const session = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd') =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x, y }] })
  await send('touchStart')

  return {
    async move(distance: number): Promise<void> {
      for (let step = 0; step < 10; step += 1) {
        y += distance / 10
        await send('touchMove')
        await page.waitForTimeout(16)
      }
    },
    lift: () => send('touchEnd'),
  }
}
