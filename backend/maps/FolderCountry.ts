import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { RegionArea } from './RegionArea.ts'
import type { CountryMap, Tile } from './regionFile.ts'

/** A map of the whole country as a folder of tiles, "zoom/column/row.pbf", which tilemaker makes of an extract. */
export class FolderCountry implements CountryMap {
  readonly attribution = '© OpenMapTiles © OpenStreetMap contributors'

  constructor(private readonly folder: string) {
    if (numbersIn(folder).length === 0) throw new Error(`${folder} holds no tiles`)
  }

  *tilesOf(area: RegionArea): Generator<Tile> {
    for (const zoom of numbersIn(this.folder)) {
      for (const column of numbersIn(join(this.folder, String(zoom)))) {
        const place = join(this.folder, String(zoom), String(column))
        for (const row of numbersIn(place)) {
          if (!area.holds(zoom, column, row)) continue
          yield { zoom, column, row, data: new Uint8Array(readFileSync(join(place, `${row}.pbf`))) }
        }
      }
    }
  }
}

const numbersIn = (folder: string) =>
  readdirSync(folder)
    .map((name) => Number.parseInt(name, 10))
    .filter((number) => !Number.isNaN(number))
    .sort((a, b) => a - b)
