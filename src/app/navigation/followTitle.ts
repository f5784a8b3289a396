import { isVisible } from './isVisible.ts'

const appName = 'Tavelo'
/** A page draws itself in several steps; only the last one counts. */
const settled = 200

/** Calls the browser's window after the page that is shown: what a screen reader says first. The page's heading tells it. */
export function followTitle(): void {
  let isDue = false
  const changes = new MutationObserver(() => {
    if (isDue) return
    isDue = true
    setTimeout(() => {
      isDue = false
      nameWindow()
    }, settled)
  })
  changes.observe(document.body, {
    subtree: true,
    childList: true,
    characterData: true,
    attributeFilter: ['data-phase', 'data-covered', 'data-current'],
  })
}

function nameWindow(): void {
  const page = [...document.querySelectorAll('[data-phase="open"][data-covered="false"]')].at(0)
  const heading = [...(page?.querySelectorAll('h1') ?? [])].find(isVisible)
  const text = heading?.textContent.trim()
  // The page for the sign-in is headed with the app's name.
  const isNamed = text && text.toLowerCase() !== appName.toLowerCase()
  const title = isNamed ? `${text} · ${appName}` : appName
  if (document.title !== title) document.title = title
}
