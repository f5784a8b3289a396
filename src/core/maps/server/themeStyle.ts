import { isRow, type Row } from '../../backend/row.ts'
import { errorText } from '../../tools/attempt.ts'
import { log } from '../../tools/log.ts'
import { type ColourRule, cyberpunkColour, isDarkColour, nightColour } from './colours.ts'
import { cyberpunkColourTable, nightColourTable } from './colourTables.ts'
import { showsStops } from './fixStyle.ts'
import { layersOf } from './styleRecords.ts'

interface DarkTheme {
  readonly name: string
  readonly table: ReadonlyMap<string, string>
  readonly rule: ColourRule
  /** Gives labels and icons fixed colours, depending on what they name. */
  readonly light: (layer: Row, paint: Row) => void
}

const styleName = '"Tavelo Algeria Map (OSM Liberty Offline)"'

/** Makes a dark map from the day map. If that fails, returns the day map. */
export function buildThemedStyle(text: string, theme: DarkTheme): string {
  const renamed = (style: string) => style.replaceAll(styleName, () => `"Tavelo Algeria Map (${theme.name})"`)
  try {
    const style: unknown = JSON.parse(text)
    for (const layer of layersOf(style) ?? []) {
      const { paint } = layer
      if (!isRow(paint)) continue
      recolourPaint(paint, theme)
      theme.light(layer, paint)
    }
    return renamed(JSON.stringify(style))
  } catch (error) {
    log(`TileServer: Theme generation error: ${errorText(error)}`)
    return renamed(text)
  }
}

function recolourPaint(paint: Row, { table, rule }: DarkTheme): void {
  for (const [property, value] of Object.entries(paint)) {
    const turn = (color: string) => table.get(color) ?? rule(color, property)
    if (typeof value === 'string') paint[property] = turn(value)
    else if (Array.isArray(value)) recolourExpression(value, turn)
    else if (isRow(value) && Array.isArray(value.stops)) {
      for (const stop of value.stops) {
        if (Array.isArray(stop) && stop.length === 2 && typeof stop[1] === 'string') stop[1] = turn(stop[1])
      }
    }
  }
}

function recolourExpression(expression: unknown[], turn: (color: string) => string): void {
  for (const [place, element] of expression.entries()) {
    if (Array.isArray(element)) recolourExpression(element, turn)
    else if (typeof element === 'string' && /^(#|rgb|hsl)/.test(element)) expression[place] = turn(element)
  }
}

const landmarks = ['transportation', 'aeroway', 'park', 'water_name', 'mountain_peak']

/** The colour of a layer's texts, depending on what they name; `undefined` when they may keep their own. */
function textColour({ 'source-layer': source }: Row, paint: Row, landmark: string, other: string): string | undefined {
  if (source === 'poi') return '#ccccdd'
  if (source === 'housenumber') return '#aaaacc'
  if (landmarks.includes(String(source))) return landmark
  const color = paint['text-color']
  return typeof color === 'string' && isDarkColour(color) ? other : undefined
}

export const night: DarkTheme = {
  name: 'OSM Liberty Night',
  table: nightColourTable,
  rule: nightColour,
  light(layer, paint) {
    const { layout, 'source-layer': source } = layer
    if (!isRow(layout)) return
    const hasIcon = 'icon-image' in layout
    if (hasIcon) {
      const opacity = paint['icon-opacity']
      if (source === 'poi') paint['icon-opacity'] = showsStops(layer) ? 0.45 : 0.6
      else if (typeof opacity === 'number' && opacity < 0.5) paint['icon-opacity'] = 0.6
      layout['icon-allow-overlap'] = true
      layout['icon-optional'] = false
    }
    if (!hasIcon && !('text-field' in layout)) return
    if (source === 'place') {
      Object.assign(paint, {
        'text-color': '#ffffff',
        'text-halo-color': 'rgba(0,0,0,0.85)',
        'text-halo-width': 1.2,
        'text-halo-blur': 0.5,
      })
      return
    }
    const color = textColour(layer, paint, '#bbbbcc', '#bbbbcc')
    if (color) paint['text-color'] = color
    paint['text-halo-color'] = 'rgba(0,0,0,0.8)'
    paint['text-halo-width'] = source === 'housenumber' ? 0.8 : 1
  },
}

export const cyberpunk: DarkTheme = {
  name: 'Cyberpunk Neon',
  table: cyberpunkColourTable,
  rule: cyberpunkColour,
  light(layer, paint) {
    const { layout, 'source-layer': source } = layer
    if (!isRow(layout) || !('text-field' in layout)) return
    if (source === 'place') {
      Object.assign(paint, {
        'text-color': '#00F0FF',
        'text-halo-color': 'rgba(0,0,0,0.85)',
        'text-halo-width': 1,
        'text-halo-blur': 0.5,
      })
      return
    }
    const color = textColour(layer, paint, '#00c8dd', '#bbbbdd')
    if (color) paint['text-color'] = color
    paint['text-halo-color'] = 'rgba(0,0,0,0.8)'
    paint['text-halo-width'] = 0.8
  },
}
