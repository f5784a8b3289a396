import { type Browser, type BrowserContextOptions, chromium } from 'playwright-core'
import { findChromium } from '../scripts/findChromium.mjs'

/** A tap into a field puts the cursor where Android puts it. The rest is what Playwright says of the mouse in this flag. */
const asOnAndroid =
  '--blink-settings=editingBehaviorType=3,primaryHoverType=2,availableHoverTypes=2,primaryPointerType=4,availablePointerTypes=4'

export const openBrowser = (wishes: readonly string[] = [], executablePath = findChromium()): Promise<Browser> =>
  chromium.launch({ executablePath, args: ['--no-sandbox', asOnAndroid, ...wishes] })

const inAlgiers: BrowserContextOptions = { locale: 'ar-DZ', timezoneId: 'Africa/Algiers' }

/** The phone that the app is made for, in Algiers. It has few pixels, since drawing is slow without a graphics card. */
export const phone: BrowserContextOptions = {
  viewport: { width: 412, height: 915 },
  hasTouch: true,
  isMobile: true,
  ...inAlgiers,
}

export const computer: BrowserContextOptions = { viewport: { width: 1440, height: 900 }, ...inAlgiers }
