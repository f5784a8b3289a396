/** Whether an element takes room on the page and isn't hidden. The browser's own `checkVisibility` is missing in Safari 16. */
export const isVisible = (element: Element): boolean =>
  element.getClientRects().length > 0 && getComputedStyle(element).visibility === 'visible'
