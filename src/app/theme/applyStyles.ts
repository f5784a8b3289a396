const patience = 5000

/** Puts the style sheets in force that the page has fetched beside its first logo. */
export async function applyStyles(): Promise<void> {
  const sheets = document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet][media=print]')
  await Promise.all(
    Array.from(sheets, async (link) => {
      if (!link.sheet) {
        await new Promise((resolve) => {
          link.onload = link.onerror = resolve
          // It may have failed before.
          setTimeout(resolve, patience)
        })
      }
      link.media = 'all'
    }),
  )
}
