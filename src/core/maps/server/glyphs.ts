import { fetchWithPatience } from '../../backend/fetchWithPatience.ts'
import { errorText } from '../../tools/attempt.ts'
import { log } from '../../tools/log.ts'
import { answers } from './answers.ts'

type Bytes = Uint8Array<ArrayBuffer>

/**
 * Where the shapes of letters come from: first the app, then what was fetched before, and last a server, if one is set.
 */
export interface GlyphSources {
  asset(path: string): Promise<Bytes | undefined>
  /** Shapes that were fetched before, kept under the name of the font that the map asked for. */
  readonly kept: {
    fonts(): Promise<string[]>
    read(font: string, range: string): Promise<Bytes | undefined>
    write(font: string, range: string, glyphs: Bytes): Promise<void>
  }
  /** The address of a public server; empty for none. */
  readonly network: string
}

const assetFonts: readonly [names: RegExp, folder: string][] = [
  [/noto ?sans ?bold/, 'Noto Sans Bold'],
  [/noto ?sans/, 'Noto Sans Regular'],
  [/roboto ?medium/, 'Noto Sans Bold'],
  [/roboto/, 'Noto Sans Regular'],
  [/open_sans_bold|opensansbold/, 'Noto Sans Bold'],
  [/open_?sans/, 'Noto Sans Regular'],
]

/** The app's own font that replaces the one named by a style. */
export const fontFolderFor = (stack: string): string | undefined =>
  assetFonts.find(([names]) => names.test(stack.toLowerCase()))?.[1]

const plain = (name: string) => name.toLowerCase().replaceAll(' ', '')
export const fontNameMatches = (stack: string, folder: string): boolean =>
  plain(stack).includes(plain(folder)) || plain(folder).includes(plain(stack))

export async function serveGlyphs(encoded: string, range: string, sources: GlyphSources): Promise<Response> {
  const stack = decodeURIComponent(encoded)
  const notFound = answers.text(404, `Font not found: ${encoded}/${range}`)
  // Such a name would lead out of the fonts' folder.
  if (/[/\\]/.test(stack) || stack === '.' || stack === '..') return notFound

  const glyphs =
    (await fromApp(stack, range, sources)) ??
    (await fromDevice(stack, range, sources)) ??
    (await fromNetwork(stack, range, sources))
  if (glyphs) return answers.protobuf(glyphs)
  log(`TileServer: Font not found (all sources): ${stack}/${range}`)
  return notFound
}

async function fromApp(stack: string, range: string, { asset }: GlyphSources): Promise<Bytes | undefined> {
  const folder = fontFolderFor(stack)
  const glyphs = folder ? await asset(`fonts/${folder}/${range}.pbf`).catch(() => undefined) : undefined
  return glyphs?.length ? glyphs : undefined
}

async function fromDevice(stack: string, range: string, { kept }: GlyphSources): Promise<Bytes | undefined> {
  try {
    for (const font of await kept.fonts()) {
      const glyphs = fontNameMatches(stack, font) ? await kept.read(font, range) : undefined
      if (glyphs) return glyphs
    }
  } catch (error) {
    log(`TileServer: Downloaded font lookup error: ${errorText(error)}`)
  }
  return undefined
}

async function fromNetwork(stack: string, range: string, { network, kept }: GlyphSources): Promise<Bytes | undefined> {
  if (!network) return undefined
  for (const font of new Set([stack, 'Roboto Regular', 'Open Sans Regular', 'Noto Sans Regular'])) {
    try {
      const answer = await fetchWithPatience(`${network}font/${encodeURIComponent(font)}/${range}.pbf`)
      if (answer.status !== 200) continue
      const glyphs = new Uint8Array(await answer.arrayBuffer())
      // Some servers answer a missing font with an error text and status 200.
      if (!glyphs.length || glyphs[0] === '{'.charCodeAt(0)) continue
      log(`TileServer: Font served from CDN: ${font}/${range}`)
      void kept
        .write(stack, range, glyphs)
        .catch((error) => log(`TileServer: Failed to cache font ${stack}/${range}: ${errorText(error)}`))
      return glyphs
    } catch (error) {
      log(`TileServer: CDN fetch failed for ${font}/${range}: ${errorText(error)}`)
    }
  }
  return undefined
}
