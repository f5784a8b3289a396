import { expect, test } from 'vitest'
import { demoAccounts } from '../backend/demo/people.ts'
import { findOldChromium } from '../scripts/findOldChromium.mjs'
import { downloadAlgiers } from './downloadAlgiers.ts'
import { openApp } from './openApp.ts'
import { openFilters } from './openFilters.ts'
import { isAtDoor, isIn, logIn, message } from './signInPage.ts'
import { tapCalmly } from './tapCalmly.ts'

const program = findOldChromium()

test.skipIf(!program)('a guest with a browser of 2023 comes in, looks at houses and downloads a map', async () => {
  const page = await openApp({ path: '/icon-192.png', program })
  // This browser has it, but the Safari of its year doesn't.
  await page.addInitScript(() => Reflect.deleteProperty(Element.prototype, 'checkVisibility'))
  // The files that the host can't deliver. The route stays until the end: while a route is removed, this browser may
  // lose a request.
  let lost: RegExp | undefined = /AuthScreen/
  await page.route(/(AuthScreen|AboutScreen|AccentSection)-.*js$/, (route) =>
    lost?.test(route.request().url()) ? route.fulfill({ status: 404 }) : route.continue(),
  )
  const loss = page.waitForResponse((response) => response.status() === 404)
  await page.goto('/')
  await loss
  lost = undefined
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
  // The host brings back first one of a page's two scripts, then the other. This browser asks for none again before a
  // reload, and that helps only when both are there.
  const about = page.getByText('حول التطبيق')
  for (const files of [/AboutScreen|AccentSection/, /AccentSection/]) {
    lost = files
    await tapCalmly(about)
    await message(page, 'تعذّر فتح الصفحة — تحقق من اتصالك بالإنترنت')
  }
  lost = undefined
  const reloading = page.waitForEvent('load')
  await tapCalmly(about)
  await reloading

  await page.getByRole('navigation').getByText('الملف').tap()
  await page.getByText('الخرائط', { exact: true }).tap()
  await downloadAlgiers(page)
})
