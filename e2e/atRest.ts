import type { Page } from 'playwright-core'

/** Where something is that moves on the screen, once it has come to rest: however slowly the frames follow each other. */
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
