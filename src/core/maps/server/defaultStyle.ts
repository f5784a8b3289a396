import type { StyleLayer } from './styleRecords.ts'
import { attribution } from './tileJson.ts'

/** A value at several zooms. The map calculates those in between. */
const byZoom = (stops: [zoom: number, value: number][], base?: number) =>
  base === undefined ? { stops } : { base, stops }

const isClass = (name: string) => ['==', ['get', 'class'], name]
const isOneOf = (...names: string[]) => ['in', ['get', 'class'], ['literal', names]]

const source = 'openmaptiles'
type Paint = Record<string, unknown>

const fill = (id: string, sourceLayer: string, filter: unknown[] | undefined, color: string, opacity: unknown) => ({
  id,
  type: 'fill',
  source,
  'source-layer': sourceLayer,
  ...(filter && { filter }),
  paint: { 'fill-color': color, 'fill-opacity': opacity },
})

const line = (
  id: string,
  sourceLayer: string,
  filter: unknown[],
  color: string,
  width: unknown,
  more: Paint = {},
): StyleLayer => ({
  id,
  type: 'line',
  source,
  'source-layer': sourceLayer,
  filter,
  paint: { 'line-color': color, 'line-width': width, ...more },
})

/** A road is drawn twice: a darker edge below, the road itself above. */
const casing = (kind: string, color: string, zoom: number, from: number, to: number) =>
  line(`road-${kind}-casing`, 'transportation', isClass(kind), color, widening(zoom, from, to))

const road = (kind: string, filter: unknown[], color: string, zoom: number, from: number, to: number): StyleLayer => ({
  ...line(`road-${kind}`, 'transportation', filter, color, widening(zoom, from, to)),
  layout: { 'line-cap': 'round', 'line-join': 'round' },
})

const widening = (zoom: number, from: number, to: number) =>
  byZoom(
    [
      [zoom, from],
      [20, to],
    ],
    1.2,
  )

interface Label {
  filter?: unknown[]
  font?: 'Noto Sans Bold' | 'Noto Sans Regular'
  size: unknown
  layout?: Paint
  color: string
  halo: string
  haloWidth: number
}

const label = (id: string, sourceLayer: string, look: Label): StyleLayer => ({
  id,
  type: 'symbol',
  source,
  'source-layer': sourceLayer,
  ...(look.filter && { filter: look.filter }),
  layout: {
    ...look.layout,
    'text-field': ['coalesce', ['get', 'name:ar'], ['get', 'name']],
    'text-font': [look.font ?? 'Noto Sans Regular'],
    'text-size': look.size,
  },
  paint: { 'text-color': look.color, 'text-halo-color': look.halo, 'text-halo-width': look.haloWidth },
})

const alongLine = { 'symbol-placement': 'line' }
const paper = '#F2EFE9'
const textGrowing = (zoom: number, from: number, to: number) =>
  byZoom(
    [
      [zoom, from],
      [16, to],
    ],
    1,
  )

const layers: StyleLayer[] = [
  { id: 'background', type: 'background', paint: { 'background-color': '#f0efe8' } },
  fill('landcover-wood', 'landcover', isClass('wood'), '#A8D5A2', 0.7),
  fill('landcover-farmland', 'landcover', isClass('farmland'), '#E8E0C8', 0.6),
  fill('landcover-grass', 'landcover', isClass('grass'), '#C8E6B4', 0.6),
  fill(
    'landcover-sand',
    'landcover',
    isClass('sand'),
    '#F5DEB3',
    byZoom([
      [0, 0.7],
      [5, 0.85],
      [10, 1],
    ]),
  ),
  fill('landcover-wetland', 'landcover', isClass('wetland'), '#B8D0D0', 0.5),
  fill(
    'landuse-residential',
    'landuse',
    isOneOf('residential', 'suburbs'),
    '#E8E0D0',
    byZoom([
      [0, 0.4],
      [6, 0.7],
      [10, 1],
    ]),
  ),
  fill('landuse-commercial', 'landuse', isClass('commercial'), '#E0D0C0', 0.6),
  fill('landuse-industrial', 'landuse', isClass('industrial'), '#D8D0C8', 0.6),
  fill('park', 'park', undefined, '#C8E6B4', 0.7),
  fill('water', 'water', undefined, '#AADAFF', 1),
  line('waterway-river', 'waterway', isClass('river'), '#AADAFF', widening(9, 0.5, 20)),
  line(
    'waterway-other',
    'waterway',
    ['!=', ['get', 'class'], 'river'],
    '#AADAFF',
    byZoom(
      [
        [13, 0.5],
        [20, 8],
      ],
      1.3,
    ),
  ),
  line('boundary-country', 'boundary', ['==', ['get', 'admin_level'], 2], '#8B7355', 1.5, {
    'line-opacity': 0.6,
    'line-dasharray': [6, 3],
  }),
  line('boundary-state', 'boundary', ['==', ['get', 'admin_level'], 4], '#8B7355', 0.8, { 'line-opacity': 0.35 }),
  { ...line('aeroway-runway', 'aeroway', isClass('runway'), '#C8C8C0', 3), minzoom: 10 },
  casing('motorway', '#C08820', 5, 2, 30),
  casing('trunk', '#C8A848', 5, 2, 28),
  casing('primary', '#D0B050', 7, 1.5, 24),
  casing('secondary', '#B0A898', 9, 1.5, 22),
  casing('tertiary', '#B0A898', 10, 1.2, 18),
  casing('minor', '#B8B0A8', 11, 0.8, 14),
  road('motorway', isClass('motorway'), '#F9BC02', 5, 0.5, 22),
  road('trunk', isClass('trunk'), '#FCD37B', 5, 0.5, 20),
  road('primary', isClass('primary'), '#FCE4A5', 7, 0.5, 18),
  road('secondary', isClass('secondary'), '#FFFFFF', 9, 0.5, 16),
  road('tertiary', isClass('tertiary'), '#FFFFFF', 10, 0.5, 14),
  road('minor', isOneOf('minor', 'service', 'track'), '#FFFFFF', 11, 0.3, 10),
  { ...line('road-rail', 'transportation', isClass('rail'), '#888888', widening(8, 0.5, 3)), minzoom: 8 },
  line('road-ferry', 'transportation', isClass('ferry'), '#5B9BD5', 1, {
    'line-opacity': 0.6,
    'line-dasharray': [3, 3],
  }),
  {
    id: 'building',
    type: 'fill',
    source,
    'source-layer': 'building',
    paint: {
      'fill-color': '#D9CFC5',
      'fill-opacity': byZoom([
        [13, 0.3],
        [15, 0.6],
        [18, 0.8],
      ]),
      'fill-outline-color': '#C0B5A8',
    },
    minzoom: 13,
  },
  label('place-city', 'place', {
    filter: isClass('city'),
    font: 'Noto Sans Bold',
    size: textGrowing(5, 11, 22),
    color: '#333333',
    halo: paper,
    haloWidth: 2,
  }),
  label('place-town', 'place', {
    filter: isClass('town'),
    size: textGrowing(7, 10, 18),
    color: '#444444',
    halo: paper,
    haloWidth: 2,
  }),
  label('place-village', 'place', {
    filter: isClass('village'),
    size: textGrowing(9, 9, 15),
    color: '#555555',
    halo: paper,
    haloWidth: 1.5,
  }),
  label('road-label-major', 'transportation_name', {
    filter: isOneOf('motorway', 'trunk', 'primary'),
    size: 10,
    layout: { visibility: 'none', ...alongLine, 'text-rotation-alignment': 'map' },
    color: '#555555',
    halo: '#FFFFFF',
    haloWidth: 1.5,
  }),
  label('water-name', 'water_name', {
    size: 11,
    layout: alongLine,
    color: '#4A80B3',
    halo: '#C8E4FF',
    haloWidth: 1,
  }),
  { ...label('poi', 'poi', { size: 9, color: '#555555', halo: '#FFFFFF', haloWidth: 1 }), minzoom: 14 },
]

/** The light map that is used when the app's own style can't be read. It needs no icons. */
export const buildDefaultStyle = (address: string): string =>
  JSON.stringify({
    version: 8,
    name: 'Tavelo Light',
    sources: {
      [source]: { type: 'vector', tiles: [`${address}/data/v3/{z}/{x}/{y}.pbf`], minzoom: 0, maxzoom: 14, attribution },
    },
    glyphs: `${address}/fonts/{fontstack}/{range}.pbf`,
    layers,
  })
