import { placeBeforeReload } from './keptPages.ts'
import { layers } from './layers.ts'

/** One step back, by the gesture or by the arrow of a page: within what lies on top if it has one, else it closes. */
export function goBack(): void {
  const top = layers.top()
  if (top && !top.backSteps.take()) layers.close(top.id)
}

/** Escape does what the gesture does, but never leads out of the app. What it closes by itself takes the key before. */
export function goBackByKey({ key, defaultPrevented, isComposing }: KeyboardEvent): void {
  if (key !== 'Escape' || defaultPrevented || isComposing || isSelectorOpen()) return
  if (layers.open().length > 1) goBack()
  else layers.top()?.backSteps.takeWithin()
}

/** The browser's own menu of a selector closes by the same key, and takes it from nobody. */
const isSelectorOpen = () => CSS.supports('selector(:open)') && document.querySelector('select:open') !== null

/** Whether a step back has anything to do but to leave the app, as far as that is known. */
export function canGoBack(): boolean | undefined {
  const top = layers.top()
  // After a reload the same pages come back, and the gesture meets them without a touch before.
  const isReturning = top?.address?.name === 'splash' && placeBeforeReload() !== undefined
  return isReturning || layers.open().length > 1 || top?.backSteps.areThere
}
