import type { Locator } from 'playwright-core'

/** Presses as browsers do it for a screen reader: with the focus, and by no finger, mouse or key. */
export async function pressByEar(place: Locator): Promise<void> {
  await place.focus()
  await place.dispatchEvent('mousedown')
  await place.dispatchEvent('click')
}
