import { isRow, type Row, row } from '../../backend/row.ts'
import { errorText } from '../../tools/attempt.ts'
import { log } from '../../tools/log.ts'
import { hasPatternPaint, mapFontName, stopsToStepExpression, templateToExpression } from './expressions.ts'
import { layersOf } from './styleRecords.ts'

interface FixedStyle {
  readonly text: string
  /** The layers of shops, mosques and stops, which the map can hide; missing when the style could not be read. */
  readonly poiLayerIds?: readonly string[]
}

/** Adapts an ordinary style to maps without a network: fonts, Arabic names, fewer and clearer labels. */
export function fixStyleForNative(text: string): FixedStyle {
  try {
    const style: unknown = JSON.parse(text)
    const layers = layersOf(style)
    if (!isRow(style) || !layers) return { text }
    const counts = { fonts: 0, texts: 0, icons: 0, places: 0 }
    const poiLayerIds: string[] = []
    const roadNames = new Set<unknown>()
    for (const layer of layers) {
      if (!isRow(layer.layout)) continue
      const id = layer.id ?? ''
      fixFonts(layer.layout, counts)
      fixTemplates(layer.layout, counts)
      if (layer['source-layer'] === 'place') {
        tunePlaceLabelLayer(layer, layer.layout)
        counts.places += 1
      }
      if (layer['source-layer'] === 'poi') {
        poiLayerIds.push(String(id))
        tunePoiLayer(layer, layer.layout)
      }
      if (layer['source-layer'] === 'transportation_name') roadNames.add(id)
    }
    if (roadNames.size) {
      style.layers = layers.filter((layer) => !roadNames.has(layer.id ?? ''))
      log(`TileServer: Removed ${roadNames.size} transportation_name layers`)
    }
    const { fonts, texts, icons, places } = counts
    log(`TileServer: Fixed ${fonts} fonts + ${texts} text-fields + ${icons} icon-images + ${places} place labels`)
    return { text: JSON.stringify(style), poiLayerIds }
  } catch (error) {
    log(`TileServer: Style fix failed, using original: ${errorText(error)}`)
    return { text }
  }
}

interface Counts {
  fonts: number
  texts: number
  icons: number
}

function fixFonts(layout: Row, counts: Counts): void {
  const font = layout['text-font']
  if (!Array.isArray(font)) return
  const names: unknown[] = font.length === 2 && font[0] === 'literal' && Array.isArray(font[1]) ? font[1] : font
  if (!names.every((name) => typeof name === 'string')) return
  const mapped = names.map(mapFontName)
  if (mapped.every((name, place) => name === names[place])) return
  layout['text-font'] = ['literal', mapped]
  counts.fonts += 1
}

function fixTemplates(layout: Row, counts: Counts): void {
  const field = layout['text-field']
  if (typeof field === 'string' && field.includes('{')) {
    layout['text-field'] = templateToExpression(field)
    counts.texts += 1
  }
  const icon = layout['icon-image']
  if (typeof icon === 'string' && icon.includes('{')) {
    layout['icon-image'] = templateToExpression(icon)
    counts.icons += 1
  } else if (isRow(icon) && 'stops' in icon) {
    layout['icon-image'] = stopsToStepExpression(icon)
    counts.icons += 1
  }
}

interface PlaceLook {
  readonly minzoom: number
  readonly sizes: readonly [zoom: number, size: number][]
  readonly haloWidth: number
  readonly haloBlur: number
  readonly color?: string
  readonly isBold?: boolean
}

const placeLooks: Record<string, PlaceLook> = {
  place_city: {
    minzoom: 4,
    sizes: [
      [4, 12],
      [14, 18],
    ],
    haloWidth: 1.5,
    haloBlur: 0.5,
    color: '#333344',
    isBold: true,
  },
  place_town: {
    minzoom: 6,
    sizes: [
      [6, 11],
      [14, 15],
    ],
    haloWidth: 1.2,
    haloBlur: 0.4,
    color: '#444455',
    isBold: true,
  },
  place_village: {
    minzoom: 9,
    sizes: [
      [9, 10],
      [16, 13],
    ],
    haloWidth: 1,
    haloBlur: 0.3,
  },
  place_other: {
    minzoom: 12,
    sizes: [
      [12, 10],
      [17, 12],
    ],
    haloWidth: 0.8,
    haloBlur: 0.3,
  },
  state: {
    minzoom: 3,
    sizes: [
      [3, 12],
      [8, 18],
    ],
    haloWidth: 2,
    haloBlur: 1,
    color: '#555566',
    isBold: true,
  },
}

/** Labels of places never overlap. The larger the place, the earlier and bolder is its label. */
function tunePlaceLabelLayer(layer: Row, layout: Row): void {
  layout['text-allow-overlap'] = false
  layout['text-ignore-placement'] = false
  const look = typeof layer.id === 'string' && Object.hasOwn(placeLooks, layer.id) ? placeLooks[layer.id] : undefined
  if (!look) return
  layer.minzoom = look.minzoom
  layout['text-size'] = { base: 1.1, stops: look.sizes }
  if (look.isBold) layout['text-font'] = ['literal', ['Noto Sans Bold']]
  if (!isRow(layer.paint)) return
  layer.paint['text-halo-width'] = look.haloWidth
  layer.paint['text-halo-blur'] = look.haloBlur
  if (look.color) layer.paint['text-color'] = look.color
}

/** True if the layer shows bus stops and stations. There are many, so they are drawn smaller and fainter. */
export const showsStops = ({ filter }: Row): boolean =>
  Array.isArray(filter) && /bus|station|halt|stop/i.test(JSON.stringify(filter))

function tunePoiLayer(layer: Row, layout: Row): void {
  layout['icon-allow-overlap'] = true
  layout['icon-optional'] = false
  if (Number.isInteger(layer.minzoom) && Number(layer.minzoom) > 14) layer.minzoom = 14
  const size = layout['icon-size'] ?? undefined
  if (typeof size === 'number') layout['icon-size'] = Math.min(Math.max(size * 0.7, 0.5), 1)
  if (size === undefined) layout['icon-size'] = 0.8
  if (showsStops(layer)) layout['icon-size'] = 0.5
  const paint = isRow(layer.paint) ? layer.paint : {}
  layer.paint = paint
  paint['icon-opacity'] = showsStops(layer) ? 0.45 : 0.6
}

const iconLayout =
  /^icon-(image|size|allow-overlap|optional|rotate|padding|keep-upright|offset|anchor|pitch-alignment|text-fit|text-fit-padding)$/
const iconPaint = /^icon-(opacity|color|halo-color|halo-width|translate|translate-anchor)$/

/** The same style without its icons, for when these can't be read: the map would ask for them in vain. */
export function withoutSprites(text: string): string {
  const style = row(JSON.parse(text))
  delete style.sprite
  const layers = layersOf(style)
  if (layers) {
    style.layers = layers.filter((layer) => !hasPatternPaint(layer))
    for (const { layout, paint } of layers) {
      if (!isRow(layout) || !('icon-image' in layout)) continue
      removeMatching(layout, iconLayout)
      if (isRow(paint)) removeMatching(paint, iconPaint)
    }
  }
  return JSON.stringify(style)
}

function removeMatching(values: Row, names: RegExp): void {
  for (const name of Object.keys(values)) if (names.test(name)) delete values[name]
}
