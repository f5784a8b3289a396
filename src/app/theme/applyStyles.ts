const patience = 5000

/** Applies the style sheets that the page has loaded while it showed its first logo. */
export async function applyStyles(): Promise<void> {
  const sheets = document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet][media=print]')
  await Promise.all(
    Array.from(sheets, async (link) => {
      if (!link.sheet) {
        await new Promise((resolve) => {
          link.onload = link.onerror = resolve
          // The sheet may have failed before: then no event comes any more.
          setTimeout(resolve, patience)
        })
      }
      link.media = 'all'
    }),
  )
}
