import type { Bounds } from '../files/RegionDatabases.ts'
import type { GlyphSources } from './glyphs.ts'

/** The sources of all that the tile server serves. */
export interface MapSources {
  getTile(zoom: number, column: number, row: number): Promise<Uint8Array<ArrayBuffer> | undefined>
  getBounds(): Promise<Bounds | undefined>
  /** A file that comes with the app, by its place in `assets/map`. */
  asset(path: string): Promise<Uint8Array<ArrayBuffer> | undefined>
  readonly glyphs: Omit<GlyphSources, 'asset'>
  readonly spriteNetwork: string
}
