import type { Locator } from 'playwright-core'

/** Presses as browsers do for a screen reader: with the focus, but without any touch, pointer or key events. */
export async function pressByScreenReader(place: Locator): Promise<void> {
  await place.focus()
  await place.dispatchEvent('mousedown')
  await place.dispatchEvent('click')
}
