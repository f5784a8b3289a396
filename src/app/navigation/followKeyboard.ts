/** The open keyboard covers the page without making it smaller; `--keyboard` tells by how much. */
export function followKeyboard(): void {
  const viewport = window.visualViewport
  if (!viewport) return
  let height = 0
  viewport.addEventListener('resize', () => {
    // A pinched page has a small viewport as well.
    const covered = viewport.scale > 1.01 ? 0 : Math.round(Math.max(0, window.innerHeight - viewport.height))
    if (covered === height) return
    const opens = covered > height
    height = covered
    document.documentElement.style.setProperty('--keyboard', `${covered}px`)
    if (opens) requestAnimationFrame(() => document.activeElement?.scrollIntoView({ block: 'nearest' }))
  })
}
