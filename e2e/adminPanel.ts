import type { Page } from 'playwright-core'
import { signInAs } from './signInAs.ts'
import { heading, isAtDoor, press } from './signInPage.ts'

/** The hidden way from the sign-in page to that of the admins. */
export async function openAdminDoor(page: Page) {
  await isAtDoor(page)
  // Ten quick taps, however slow this machine is.
  const name = page.getByRole('heading', { name: 'TAVELO' })
  for (let tap = 0; tap < 10; tap++) await name.dispatchEvent('click')
  await press(page, 'متابعة')
  await heading(page, 'دخول المشرف')
}

export const isInPanel = (page: Page) => page.getByRole('navigation').getByText('إجراءات').waitFor()

/** The demonstration's admin is in his panel, and opens a tab of it. */
export async function openAdminTab(page: Page, tab: string): Promise<void> {
  await signInAs(page, 'admin', { mode: 'renter', adminMode: true })
  await page.getByRole('navigation').getByText(tab).tap()
}
