import { fetchWithPatience } from '../../backend/fetchWithPatience.ts'
import { errorText } from '../../tools/attempt.ts'
import { log } from '../../tools/log.ts'
import { answers } from './answers.ts'
import type { MapSources } from './MapSources.ts'

/** Answers with the map's icons: one picture that has them all, or the list of their places in it. */
export async function serveSprite(path: string, asset: MapSources['asset'], network: string): Promise<Response> {
  const notFound = answers.text(404, `Sprite not found: ${path}`)
  // Such a path would lead out of the icons' folder.
  if (decodeURIComponent(path).split(/[/\\]/).includes('..')) return notFound
  for (const place of [path, path.replaceAll('@2x', '_2x')]) {
    const sprite = await asset(place).catch(() => undefined)
    if (sprite) return answers.sprite(path, sprite)
  }
  const fetched = network ? await fromNetwork(`${network}osm-liberty/${path}`, path) : undefined
  if (fetched) return answers.sprite(path, fetched)
  log(`TileServer: Sprite NOT found (local + CDN): ${path}`)
  return notFound
}

async function fromNetwork(address: string, path: string): Promise<Uint8Array<ArrayBuffer> | undefined> {
  try {
    const answer = await fetchWithPatience(address)
    const sprite = answer.status === 200 ? new Uint8Array(await answer.arrayBuffer()) : undefined
    return sprite?.length ? sprite : undefined
  } catch (error) {
    log(`TileServer: CDN sprite fetch failed for ${path}: ${errorText(error)}`)
    return undefined
  }
}
