import { expect, test } from 'vitest'
import { demoAccounts } from '../backend/demo/people.ts'
import { findOldChromium } from '../scripts/findOldChromium.mjs'
import { downloadAlgiers } from './downloadAlgiers.ts'
import { openApp } from './openApp.ts'
import { openFilters } from './openFilters.ts'
import { isAtDoor, isIn, logIn, message } from './signInPage.ts'

const program = findOldChromium()

test.skipIf(!program)('a guest with a browser of 2023 comes in, looks at houses and downloads a map', async () => {
  const page = await openApp({ path: '/icon-192.png', program })
  // This browser has it, but the Safari of its year doesn't.
  await page.addInitScript(() => Reflect.deleteProperty(Element.prototype, 'checkVisibility'))
  // The line fails once while the first page is coming.
  await page.route(/\/AuthScreen-.*\.js$/, (route) => route.abort(), { times: 1 })
  const loss = page.waitForEvent('requestfailed')
  await page.goto('/')
  await loss
  await isAtDoor(page)

  const { email, password } = demoAccounts.client
  await logIn(page, email, 'wrong-123')
  await message(page, 'البريد الإلكتروني أو كلمة المرور غير صحيحة')
  await logIn(page, email, password)
  await isIn(page)

  const sheet = await openFilters(page)
  const scrim = page.locator('[data-closes]').locator('xpath=preceding-sibling::*')
  await expect(scrim.evaluate((ground) => getComputedStyle(ground).opacity)).resolves.toBe('1')
  await page.goBack()
  await sheet.waitFor({ state: 'detached' })

  await page.getByRole('article').first().getByRole('button').first().tap()
  const photo = page.getByRole('main').last().getByRole('button', { name: 'صورة 1' })
  await expect.poll(() => photo.boundingBox()).toMatchObject({ x: 0, y: 0 })
  await page.goBack()

  await page.getByRole('navigation').getByText('الملف').tap()
  await page.getByText('الخرائط', { exact: true }).tap()
  await downloadAlgiers(page)
})
