import type { Page } from 'playwright-core'

/** Returns a function that moves a phone with `travels` to another time zone, where its user wakes it up. */
export async function timeZoneChanger(page: Page): Promise<(timezoneId: string) => Promise<void>> {
  const phone = await page.context().newCDPSession(page)
  return async (timezoneId) => {
    await phone.send('Emulation.setTimezoneOverride', { timezoneId })
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  }
}
