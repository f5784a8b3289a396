import type { Page } from 'playwright-core'
import { expect } from 'vitest'

/**
 * Waits until a map is drawn. A map with streets and names has many colours, so its picture is a large file. The
 * picture of an empty map is small: it has one colour, and the buttons.
 */
export async function isDrawn(page: Page, emptySize = 12_000): Promise<void> {
  const map = page.locator('.maplibregl-canvas')
  await map.waitFor()
  await expect.poll(async () => (await map.screenshot()).length).toBeGreaterThan(emptySize)
}
