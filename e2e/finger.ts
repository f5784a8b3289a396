import type { Locator, Page } from 'playwright-core'

/** A finger on the screen. Unlike a mouse, it scrolls and swipes. */
export async function fingerOn(page: Page, place: Locator) {
  const box = await place.boundingBox()
  if (!box) throw new Error('There is nothing to touch')
  let x = box.x + box.width / 2
  let y = box.y + box.height / 2
  const session = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd') =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x, y }] })
  await send('touchStart')

  return {
    async move(down: number, across = 0): Promise<void> {
      for (let step = 0; step < 10; step += 1) {
        x += across / 10
        y += down / 10
        await send('touchMove')
        await page.waitForTimeout(16)
      }
    },
    lift: () => send('touchEnd'),
  }
}

type Point = readonly [x: number, y: number]

/** Moves fingers on a picture, each from one place to another, counted from the middle of the picture. */
export async function moveFingers(page: Page, picture: Locator, ...ways: (readonly [from: Point, to: Point])[]) {
  const box = await picture.boundingBox()
  if (!box) throw new Error('There is nothing to touch')
  const session = await page.context().newCDPSession(page)
  const placesAt = (share: number) =>
    ways.map(([from, to], id) => ({
      id,
      x: box.x + box.width / 2 + from[0] + (to[0] - from[0]) * share,
      y: box.y + box.height / 2 + from[1] + (to[1] - from[1]) * share,
    }))
  await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: placesAt(0) })
  for (let step = 1; step <= 10; step += 1) {
    await session.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: placesAt(step / 10) })
    await page.waitForTimeout(16)
  }
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

/** Taps the same place at each of these moments, in milliseconds, whatever the page shows there by then. */
export async function tapHastily(page: Page, place: Locator, ...moments: number[]): Promise<void> {
  const box = await place.boundingBox()
  if (!box) throw new Error('There is nothing to touch')
  const point = { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  const session = await page.context().newCDPSession(page)
  const began = performance.now()
  const touches: Promise<unknown>[] = []
  for (const moment of moments) {
    await new Promise((resolve) => setTimeout(resolve, began + moment - performance.now()))
    // A busy page answers late, and the next tap doesn't wait for it.
    touches.push(session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point] }))
    touches.push(session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] }))
  }
  await Promise.all(touches)
}
