import { presentSession } from '../../core/backend/session.ts'
import { themeNameCell } from '../../core/people/AuthController.ts'
import { applyPalette } from './applyPalette.ts'

/** Keeps the page in the theme of the current session. */
export function followTheme(): void {
  let end = follow()
  presentSession.watch(() => {
    end()
    end = follow()
  })
}

function follow(): () => void {
  const store = presentSession.store()
  const apply = () => applyPalette(store.get(themeNameCell))
  apply()
  // The browser fades from one picture of the page to the next, so nothing has to be drawn in between.
  return store.sub(themeNameCell, () => {
    if (!document.startViewTransition) return apply()
    // While the page is hidden, the browser changes the colours without fading, and calls that a failure.
    document.startViewTransition(apply).ready.catch(() => undefined)
  })
}
