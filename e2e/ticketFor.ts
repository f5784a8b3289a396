import type { Page } from 'playwright-core'

/** Lets a phone that `travels` fly to another time zone. There its user takes it out of his pocket. */
export async function ticketFor(page: Page): Promise<(timezoneId: string) => Promise<void>> {
  const phone = await page.context().newCDPSession(page)
  return async (timezoneId) => {
    await phone.send('Emulation.setTimezoneOverride', { timezoneId })
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  }
}
