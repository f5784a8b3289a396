import { placeBeforeReload } from './keptPages.ts'
import { layers } from './layers.ts'

/** One step back, by the gesture or by a page's arrow: within the top layer if that has one, else the layer closes. */
export function goBack(): void {
  const top = layers.top()
  if (top && !top.backSteps.take()) layers.close(top.id)
}

/** Escape does what the gesture does, but never leaves the app. A control that handles Escape itself gets the key first. */
export function goBackByKey({ key, defaultPrevented, isComposing }: KeyboardEvent): void {
  if (key !== 'Escape' || defaultPrevented || isComposing || isSelectorOpen()) return
  if (layers.open().length > 1) goBack()
  else layers.top()?.backSteps.takeWithin()
}

/** The browser's open menu of a selector closes by Escape too, but doesn't mark the key as handled. */
const isSelectorOpen = () => CSS.supports('selector(:open)') && document.querySelector('select:open') !== null

/** Whether a step back would do anything but leave the app; `undefined` while that is not known. */
export function canGoBack(): boolean | undefined {
  const top = layers.top()
  // After a reload the same pages come back, and the user may go back before touching the screen.
  const isReturning = top?.address?.name === 'splash' && placeBeforeReload() !== undefined
  return isReturning || layers.open().length > 1 || top?.backSteps.areThere
}
