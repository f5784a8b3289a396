import { layers } from './layers.ts'

/** One step back, by the gesture or by the arrow of a page: within what lies on top if it has one, else it closes. */
export function goBack(): void {
  const top = layers.top()
  if (top && !top.backSteps.take()) layers.close(top.id)
}

/** Whether a step back has anything to do but to leave the app. */
export function canGoBack(): boolean {
  return layers.open().length > 1 || layers.top()?.backSteps.isEmpty === false
}
