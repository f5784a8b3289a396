import type { Locator, Page } from 'playwright-core'
import { atRest } from './atRest.ts'

/** Opens the sheet of the filters, and waits until it has stopped moving. A touch before that could close it. */
export async function openFilters(page: Page): Promise<Locator> {
  await page.getByRole('button', { name: 'تصفية متقدمة' }).tap()
  const sheet = page.getByRole('dialog')
  await sheet.waitFor()
  await atRest(page, async () => (await sheet.boundingBox())?.y ?? Number.NaN)
  return sheet
}
