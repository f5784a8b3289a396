/** The element of the page, sheet or dialog that lies on top. */
export function topLayer(): HTMLElement | undefined {
  const layer = [...document.querySelectorAll<HTMLElement>('[data-phase="open"]')].at(-1)
  return layer?.querySelector<HTMLElement>(':scope > * > [role="dialog"], :scope > [role="dialog"]') ?? layer
}
