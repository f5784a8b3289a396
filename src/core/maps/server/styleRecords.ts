import { isRow, type Row } from '../../backend/row.ts'

/** A layer of a MapLibre style, with the parts that the app reads or changes. */
export interface StyleLayer {
  id: string
  type: string
  layout?: Row
  paint?: Row
  minzoom?: number
  [more: string]: unknown
}

/** The layers of a style that was read from a file. Their contents are not checked yet. */
export const layersOf = (style: unknown): Row[] | undefined =>
  isRow(style) && Array.isArray(style.layers) ? style.layers.filter(isRow) : undefined
