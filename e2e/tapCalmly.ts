import type { Locator } from 'playwright-core'

/**
 * Taps as a person does, who first sees what has come. Use it where something takes the place of what was tapped last:
 * an earlier tap would count as the second one on that.
 */
export async function tapCalmly(place: Locator): Promise<void> {
  await place.waitFor()
  await place.evaluate(() => new Promise(requestAnimationFrame))
  await place.page().waitForTimeout(400)
  await place.tap()
}
