import type { Page } from 'playwright-core'

/**
 * As long as a person needs to see what a tap has done. A tap that comes earlier hits nothing that has just taken the
 * place of the last button.
 */
export async function seeWhatCame(page: Page): Promise<void> {
  await page.evaluate(() => new Promise(requestAnimationFrame))
  await page.waitForTimeout(400)
}
