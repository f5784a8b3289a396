import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { FolderCountry } from '../backend/maps/FolderCountry.ts'
import { regionFile } from '../backend/maps/regionFile.ts'
import { regionCatalogue } from '../src/core/maps/MapRegion.ts'

/** Cuts the map file of each region out of a folder with the tiles of the whole country. */
export async function cutMaps(tiles: string, target: string): Promise<void> {
  const country = new FolderCountry(tiles)
  mkdirSync(target, { recursive: true })
  for (const region of regionCatalogue) {
    const file = await regionFile(region, country)
    writeFileSync(join(target, `${region.id}.mbtiles`), file)
    console.log(`${region.id.padEnd(32)}${(file.length / 1e6).toFixed(1).padStart(7)} MB`)
  }
}
