import type { Page } from 'playwright-core'

/** Downloads the map of Algiers on the page of all maps. The list of maps is the one built into the app. */
export async function downloadAlgiers(page: Page): Promise<void> {
  // Meanwhile the admin of another test may offer other maps.
  await page.route('**/rest/v1/map_tiles?*', (route) => route.fulfill({ json: [] }))
  await page.getByRole('button', { name: '19 ولاية' }).tap()
  await page.getByRole('button', { name: 'الجزائر العاصمة' }).tap()
  await page.getByText('1 محمّلة').waitFor()
}
