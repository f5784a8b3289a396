/**
 * Applies the style sheets that the page has loaded while it showed its first logo. If one has failed, this never
 * ends: the script in index.html notices that, and starts the app again.
 */
export async function applyStyles(): Promise<void> {
  const sheets = document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet][media=print]')
  await Promise.all(
    Array.from(sheets, async (link) => {
      while (!('hasCome' in link.dataset)) await new Promise((resolve) => link.addEventListener('load', resolve))
      link.media = 'all'
    }),
  )
}
