import type { Bounds } from '../files/RegionDatabases.ts'

/** The credits, which every map has to show. */
export const attribution = [
  '<a href="https://www.openmaptiles.org/" target="_blank">&copy; OpenMapTiles</a>',
  '<a href="https://www.openstreetmap.org/copyright" target="_blank">&copy; OpenStreetMap contributors</a>',
  '| UI by Quorvantelis',
].join(' ')

const text = 'String'
const number = 'Number'
const names = { name: text, 'name:ar': text }

const layers: Record<string, readonly [description: string, fields: Record<string, string>]> = {
  water: ['Water bodies', { class: text, intermittent: number, brunnel: text }],
  waterway: ['Rivers and streams', { class: text, brunnel: text, intermittent: number }],
  landcover: ['Land cover areas', { class: text, subclass: text }],
  landuse: ['Land use areas', { class: text }],
  park: ['Parks and protected areas', { class: text, ...names }],
  boundary: ['Administrative boundaries', { admin_level: number, disputed: number, maritime: number }],
  aeroway: ['Aviation features', { class: text }],
  transportation: ['Roads and railways', { class: text, brunnel: text, oneway: number, ramp: number }],
  transportation_name: ['Road names', { class: text, ...names, ref: text }],
  building: ['Buildings', { class: text }],
  housenumber: ['House numbers', { housenumber: text }],
  poi: ['Points of interest', { class: text, subclass: text, ...names }],
  place: ['Place names', { class: text, ...names, capital: number, rank: number }],
  water_name: ['Water body names', { class: text, ...names }],
  mountain_peak: ['Mountain peaks', { class: text, ...names, elevation: number }],
  aerodrome_label: ['Airport labels', { class: text, ...names, iata: text }],
}

/** Tells the map for which area there are tiles. Without a map on the device it is the whole country. */
export function tileJson(address: string, bounds: Bounds | undefined): string {
  const { west, south, east, north } = bounds ?? { west: -9, south: 18, east: 12, north: 37.5 }
  return JSON.stringify({
    tilejson: '3.0.0',
    name: 'tavelo_tiles',
    description: 'OpenMapTiles vector tiles for Algeria (3 regions)',
    version: '3.16.0',
    attribution,
    tiles: [`${address}/data/v3/{z}/{x}/{y}.pbf`],
    minzoom: 0,
    maxzoom: 14,
    bounds: [west, south, east, north],
    center: bounds ? [(west + east) / 2, (south + north) / 2, 7] : [3, 28, 5],
    vector_layers: Object.entries(layers).map(([id, [description, fields]]) => ({ id, description, fields })),
  })
}
