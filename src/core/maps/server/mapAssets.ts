import { fetchWithPatience } from '../../backend/fetchWithPatience.ts'

/**
 * The addresses of the map files that come with the app, by their path. An address changes with the file's contents.
 */
const addresses = import.meta.glob<string>('/assets/map/**/*', { query: '?url', import: 'default', eager: true })

/** A map file that comes with the app; `undefined` when there is no such file. Raises when it can't be read now. */
export async function readMapAsset(path: string): Promise<Uint8Array<ArrayBuffer> | undefined> {
  const address = addresses[`/assets/map/${path}`]
  if (address === undefined) return undefined
  const answer = await fetchWithPatience(address)
  if (!answer.ok) throw new Error(`${path}: HTTP ${answer.status}`)
  return new Uint8Array(await answer.arrayBuffer())
}
