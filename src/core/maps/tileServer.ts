import { keptFonts } from './files/keptFonts.ts'
import { TileService } from './files/TileService.ts'
import { readMapAsset } from './server/mapAssets.ts'
import { TileServer } from './server/TileServer.ts'

/** Serves the maps of this device to every map view of the app. */
export const tileServer = new TileServer({
  getTile: TileService.getTile,
  getBounds: TileService.getBounds,
  asset: readMapAsset,
  glyphs: { kept: keptFonts, network: import.meta.env.VITE_GLYPH_URL ?? '' },
  spriteNetwork: import.meta.env.VITE_SPRITE_URL ?? '',
})
