import { errorText } from '../../tools/attempt.ts'
import { log } from '../../tools/log.ts'
import { answers } from './answers.ts'
import { buildDefaultStyle } from './defaultStyle.ts'
import { fixStyleForNative, withoutSprites } from './fixStyle.ts'
import { serveGlyphs } from './glyphs.ts'
import type { MapSources } from './MapSources.ts'
import { serveSprite } from './sprites.ts'
import { buildThemedStyle, cyberpunk, night } from './themeStyle.ts'
import { tileJson } from './tileJson.ts'

const port = 43210

/** The address at which maps look for everything. No server listens there: the app answers these requests itself. */
export const tileServerAddress = `http://127.0.0.1:${port}`

/** The style of the day map, and the dark ones, each made from it at the first request. */
interface PreparedStyle {
  readonly day: string
  readonly themed: Map<string, string>
}

/**
 * Answers all that a map asks for: its style, tiles, letters and icons. All of it comes from this device, so that maps
 * work without a network, and no other host learns where the user looks.
 */
export class TileServer {
  /** The layers of shops, mosques and stops, which the map can hide. */
  poiLayerIds: readonly string[] = []
  private style: Promise<PreparedStyle> | undefined

  constructor(private readonly sources: MapSources) {}

  async handleRequest(request: Request): Promise<Response> {
    const { pathname, searchParams } = new URL(request.url)
    const path = pathname.slice(1)
    if (request.method === 'OPTIONS') return answers.empty(200)
    try {
      return await this.route(path, searchParams)
    } catch (error) {
      log(`TileServer: Error handling ${path}: ${errorText(error)}`)
      return answers.text(500, `Server error: ${errorText(error)}`)
    }
  }

  private async route(path: string, query: URLSearchParams): Promise<Response> {
    if (path === 'styles/osm.json' || path === 'style.json') return this.serveThemedStyle(query.get('theme'))

    const tile = /^data\/v3\/(\d+)\/(\d+)\/(\d+)\.pbf$/.exec(path)
    if (tile) {
      const [zoom = 0, column = 0, row = 0] = tile.slice(1).map(Number)
      const data = await this.sources.getTile(zoom, column, row)
      return data?.length ? answers.protobuf(data) : answers.empty(204)
    }

    if (path.startsWith('sprites/')) return serveSprite(path, this.sources.asset, this.sources.spriteNetwork)

    const [, stack, range] = /^fonts\/(.+)\/(\d+-\d+)\.pbf$/.exec(path) ?? []
    if (stack && range) return serveGlyphs(stack, range, { ...this.sources.glyphs, asset: this.sources.asset })

    if (path === 'data/v3.json') return answers.json(tileJson(tileServerAddress, await this.sources.getBounds()))
    if (path === '' || path === 'health') return answers.json(JSON.stringify({ status: 'ok', port }))
    return answers.text(404, `Not found: ${path}`)
  }

  private async serveThemedStyle(name: string | null): Promise<Response> {
    this.style ??= this.prepareStyle()
    const { day, themed } = await this.style
    const theme = name === 'night' ? night : name === 'cyberpunk' ? cyberpunk : undefined
    if (!theme) return answers.json(day, 'no-cache')
    const text = themed.get(theme.name) ?? buildThemedStyle(day, theme)
    themed.set(theme.name, text)
    return answers.json(text, 'no-cache')
  }

  /** The app's own map style, adapted to this device. If it can't be read, a plain light style. */
  private async prepareStyle(): Promise<PreparedStyle> {
    try {
      const asset = await this.sources.asset('style.json')
      if (!asset) throw new Error('there is none')
      const addressed = new TextDecoder()
        .decode(asset)
        .replaceAll('__PORT__', String(port))
        .replaceAll('localhost:', '127.0.0.1:')
      const { text, poiLayerIds } = fixStyleForNative(addressed)
      if (poiLayerIds) this.poiLayerIds = poiLayerIds
      const sprites = await this.sources.asset('sprites/osm-liberty.png').catch(() => undefined)
      return { day: sprites ? text : withoutSprites(text), themed: new Map() }
    } catch (error) {
      log(`TileServer: The style was not read: ${errorText(error)}`)
      // The next map tries again: the file may have been late on a poor network.
      this.style = undefined
      return { day: buildDefaultStyle(tileServerAddress), themed: new Map() }
    }
  }
}
