import type { Page } from 'playwright-core'
import { signInAs } from './signInAs.ts'

/** The demonstration's admin is in his panel, and opens a tab of it. */
export async function openAdminTab(page: Page, tab: string): Promise<void> {
  await signInAs(page, 'admin', { mode: 'renter', adminMode: true })
  await page.getByRole('navigation').getByText(tab).tap()
}
