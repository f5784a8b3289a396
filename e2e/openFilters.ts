import type { Locator, Page } from 'playwright-core'
import { atRest } from './atRest.ts'

/** The sheet of the filters, once it lies still: a touch that scrolls it on its way up would close it. */
export async function openFilters(page: Page): Promise<Locator> {
  await page.getByRole('button', { name: 'تصفية متقدمة' }).tap()
  const sheet = page.getByRole('dialog')
  await sheet.waitFor()
  await atRest(page, async () => (await sheet.boundingBox())?.y ?? Number.NaN)
  return sheet
}
