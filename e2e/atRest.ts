import type { Page } from 'playwright-core'

/** Waits until something has stopped moving on the screen, and returns its place. Slow frames don't matter. */
export async function atRest(page: Page, place: () => Promise<number>): Promise<number> {
  for (let last = await place(); ; ) {
    await page.evaluate(async () => {
      for (let frame = 0; frame < 6; frame += 1) await new Promise(requestAnimationFrame)
    })
    const now = await place()
    if (now === last) return now
    last = now
  }
}
