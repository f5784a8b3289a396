import { GeoJSONVT } from '@maplibre/geojson-vt'
import { fromGeojsonVt } from '@maplibre/vt-pbf'
import startSqlite from '@sqlite.org/sqlite-wasm'
import type { Feature, Geometry } from 'geojson'
import { tileAt } from '../tileAt.ts'

interface Sample {
  /** The town in its middle. */
  readonly latitude: number
  readonly longitude: number
  readonly name: string
  readonly maxZoom?: number
  /** Extra bytes, for a file that takes its time to download. */
  readonly padding?: number
}

const reach = 0.1

/** A small map as it is downloaded: a town with its name, the sea north of it, and a grid of streets. */
export async function sampleRegion({ latitude, longitude, name, maxZoom = 14, padding = 0 }: Sample) {
  const at = (east: number, north: number) => [longitude + east, latitude + north]
  const feature = (geometry: Geometry, properties: object): Feature => ({
    type: 'Feature',
    properties: { ...properties },
    geometry,
  })
  const steps = [-0.09, -0.06, -0.03, 0, 0.03, 0.06, 0.09]
  const street = (from: number[], to: number[]) =>
    feature({ type: 'LineString', coordinates: [from, to] }, { class: 'primary' })
  const sea = [at(-reach, 0.02), at(reach, 0.02), at(reach, reach), at(-reach, reach), at(-reach, 0.02)]
  const layers = {
    water: [feature({ type: 'Polygon', coordinates: [sea] }, { class: 'ocean' })],
    transportation: steps.flatMap((step) => [
      street(at(step, -reach), at(step, 0.02)),
      street(at(-reach, Math.min(step, 0)), at(reach, Math.min(step, 0))),
    ]),
    place: [
      feature({ type: 'Point', coordinates: at(0, 0) }, { class: 'city', 'name:ar': name, 'name:latin': 'Town' }),
    ],
  }
  const drawn = Object.entries(layers).map(([layer, features]) => ({
    layer,
    tiles: new GeoJSONVT({ type: 'FeatureCollection', features }, { maxZoom, indexMaxZoom: maxZoom }),
  }))

  const sqlite = await startSqlite()
  const database = new sqlite.oo1.DB()
  database.exec(`
    create table metadata (name text, value text);
    create table tiles (zoom_level int, tile_column int, tile_row int, tile_data blob);
    create unique index places on tiles (zoom_level, tile_column, tile_row);
    create table padding (bytes blob);
  `)
  const box = [longitude - reach, latitude - reach, longitude + reach, latitude + reach]
  database.exec({ sql: "insert into metadata values ('bounds', ?)", bind: [box.join()] })
  if (padding) database.exec({ sql: 'insert into padding values (randomblob(?))', bind: [padding] })
  for (let zoom = 0; zoom <= maxZoom; zoom++) {
    const { column: west, row: south } = tileAt(latitude - reach, longitude - reach, zoom)
    const { column: east, row: north } = tileAt(latitude + reach, longitude + reach, zoom)
    for (let column = west; column <= east; column++) {
      for (let row = north; row <= south; row++) {
        const found = drawn.flatMap(({ layer, tiles }) => {
          const tile = tiles.getTile(zoom, column, row)
          return tile ? [[layer, tile] as const] : []
        })
        const data = fromGeojsonVt(Object.fromEntries(found), { version: 2, extent: 4096 })
        const bind = [zoom, column, 2 ** zoom - 1 - row, data]
        if (data.length) database.exec({ sql: 'insert into tiles values (?, ?, ?, ?)', bind })
      }
    }
  }
  const file = sqlite.capi.sqlite3_js_db_export(database)
  database.close()
  return file
}
