/** Where the page, sheet or dialog is drawn that lies on top of all others. */
export function topLayer(): HTMLElement | undefined {
  const layer = [...document.querySelectorAll<HTMLElement>('[data-phase="open"]')].at(-1)
  return layer?.querySelector<HTMLElement>(':scope > * > [role="dialog"], :scope > [role="dialog"]') ?? layer
}
