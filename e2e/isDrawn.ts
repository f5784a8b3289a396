import type { Page } from 'playwright-core'
import { expect } from 'vitest'

/**
 * A map with streets and names has many colours; an empty one is a single field, which packs into nothing but the
 * buttons that lie on it.
 */
export async function isDrawn(page: Page, emptySize = 12_000): Promise<void> {
  const map = page.locator('.maplibregl-canvas')
  await map.waitFor()
  await expect.poll(async () => (await map.screenshot()).length).toBeGreaterThan(emptySize)
}
