/** The files that come with the app, by their place in `assets/map`: the address changes with the contents. */
const addresses = import.meta.glob<string>('/assets/map/**/*', { query: '?url', import: 'default', eager: true })

/** A file of the map that comes with the app; none when there is no such file, or when it can't be had now. */
export async function readMapAsset(path: string): Promise<Uint8Array<ArrayBuffer> | undefined> {
  const address = addresses[`/assets/map/${path}`]
  if (address === undefined) return undefined
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(`${path}: HTTP ${answer.status}`)
  return new Uint8Array(await answer.arrayBuffer())
}
