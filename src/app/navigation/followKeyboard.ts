import { isVisible } from './isVisible.ts'
import { topLayer } from './topLayer.ts'

const root = document.documentElement
/** Style sheets ask for both: a focus that was moved for them shows only to who moves by keys. */
const byKeys = 'data-by-keys'
const byEar = 'data-by-ear'

/**
 * Whether the user goes on from the focus, as with the Tab key and with a screen reader. Typing doesn't count: phones
 * have a keyboard too, but no Tab key.
 */
export const isMovingByFocus = () => root.matches(`[${byKeys}], [${byEar}]`)

/** Notices how the user moves, and never lets the focus get lost on who needs it. Returns what ends this. */
export function followKeyboard(): () => void {
  const ending = new AbortController()
  const options = { capture: true, signal: ending.signal }
  addEventListener('keydown', ({ key }) => key === 'Tab' && root.setAttribute(byKeys, ''), options)
  addEventListener('pointerdown', noticePress, options)
  addEventListener('mousedown', noticePress, options)
  addEventListener('focusout', keepFocus, options)
  return () => ending.abort()
}

/**
 * A screen reader presses like a mouse that has not clicked; on an iPhone, like a finger without size. That is never
 * forgotten: plain text it presses by touching the screen itself.
 */
function noticePress(press: MouseEvent): void {
  root.removeAttribute(byKeys)
  if (press instanceof PointerEvent ? !press.width && !press.pressure : !press.detail) root.setAttribute(byEar, '')
}

/**
 * A button may vanish when it is pressed, or rest while its request is under way. The focus then goes to the part of the
 * page around it, so that the next Tab goes on from there and not from the page's beginning.
 */
function keepFocus({ target, relatedTarget }: FocusEvent): void {
  if (relatedTarget || !isMovingByFocus() || !(target instanceof HTMLElement)) return
  const around: HTMLElement[] = []
  for (let part = target.parentElement; part; part = part.parentElement) around.push(part)
  const rested = !isUsable(target)
  requestAnimationFrame(() => {
    if (document.activeElement !== document.body) return
    // If it could be used all the time, the user has left the page for the browser's own buttons.
    if (isUsable(target)) return rested ? target.focus({ preventScroll: true }) : undefined
    const top = topLayer()
    const place = around.find((part) => top?.contains(part) && isUsable(part) && part.textContent) ?? top
    if (place) holdFocus(place, target)
  })
}

/** Focuses a part of the page until the user moves on, or until the control that had the focus can be used again. */
function holdFocus(place: HTMLElement, control: HTMLElement): void {
  const wasFocusable = place.hasAttribute('tabindex')
  if (!wasFocusable) place.tabIndex = -1
  place.focus({ preventScroll: true })
  const changes = new MutationObserver(() => control.focus({ preventScroll: true }))
  changes.observe(root, { subtree: true, attributeFilter: ['disabled', 'inert'] })
  const letGo = () => {
    // The user has only gone to another window.
    if (document.activeElement === place) return
    place.removeEventListener('blur', letGo)
    changes.disconnect()
    if (!wasFocusable) place.removeAttribute('tabindex')
  }
  place.addEventListener('blur', letGo)
}

const isUsable = (part: HTMLElement) => isVisible(part) && !part.matches(':disabled, [inert], [inert] *')
