import type { Page } from 'playwright-core'

/** Takes the map of Algiers from the page of all maps, as the app itself lists them. */
export async function downloadAlgiers(page: Page): Promise<void> {
  // Meanwhile the admin of another test may offer other maps.
  await page.route('**/rest/v1/map_tiles?*', (route) => route.fulfill({ json: [] }))
  await page.getByRole('button', { name: '19 ولاية' }).tap()
  await page.getByRole('button', { name: 'الجزائر العاصمة' }).tap()
  await page.getByText('1 محمّلة').waitFor()
}
