/** The longest time to wait for the site. */
const patience = 8000

export const parsePage = (text: string): Document => new DOMParser().parseFromString(text, 'text/html')

/** The first page as the site serves it now. The question mark keeps the service worker from answering with its copy. */
export async function readPublishedPage(address: '/' | '/?newest' = '/?newest'): Promise<Document> {
  const answer = await fetch(address, { cache: 'no-store', signal: AbortSignal.timeout(patience) })
  return parsePage(await answer.text())
}

/** The version that everybody gets who updates now. This phone may still run an older one. */
export async function readPublishedVersion(): Promise<string> {
  const version = (await readPublishedPage()).querySelector<HTMLMetaElement>('meta[name=version]')?.content
  // A site in trouble answers with some other page.
  if (!version) throw new Error('The published version was not found')
  return version
}
