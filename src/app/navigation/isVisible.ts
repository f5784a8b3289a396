/** Whether an element takes room on the page and isn't hidden. Safari before 17.4 has no `checkVisibility` for that. */
export const isVisible = (element: Element): boolean =>
  element.getClientRects().length > 0 && getComputedStyle(element).visibility === 'visible'
