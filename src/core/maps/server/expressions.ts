import { isRow, type Row } from '../../backend/row.ts'

/** Turns a zoom function of the older kind into an expression that rises in steps. Anything else stays as it is. */
export function stopsToStepExpression(zoomFunction: Row): unknown {
  const { stops } = zoomFunction
  if (!Array.isArray(stops) || stops.length === 0) return zoomFunction
  if (!stops.every((stop) => Array.isArray(stop) && stop.length === 2)) return zoomFunction
  return ['step', ['zoom'], ...stops.flat().slice(1)]
}

/**
 * Turns a text with fields in braces, such as "{name}", into an expression. Names are Arabic where the map has them.
 */
export function templateToExpression(template: string): unknown {
  const parts = template.split(/\{([^}]+)\}/).flatMap((part, place): unknown[] => {
    if (place % 2) return [fieldExpression(part)]
    return part ? [part] : []
  })
  return parts.length === 1 ? parts[0] : ['concat', ...parts]
}

const fieldExpression = (field: string) =>
  field === 'name' || field === 'name_en'
    ? ['coalesce', ['get', 'name:ar'], ['get', 'name:latin'], ['get', field], ['get', 'name']]
    : ['get', field]

/** Replaces the fonts that most styles name by those that come with the app. */
export function mapFontName(name: string): string {
  if (/medium|bold/i.test(name)) return 'Noto Sans Bold'
  return /condensed|roboto|open sans/i.test(name) ? 'Noto Sans Regular' : name
}

export const hasPatternPaint = ({ paint }: Row): boolean =>
  isRow(paint) && ('fill-pattern' in paint || 'line-pattern' in paint)
