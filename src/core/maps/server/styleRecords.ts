import { isRow, type Row } from '../../backend/row.ts'

/** What a map is drawn by: the parts of a MapLibre style that the app reads or changes. */
export interface StyleLayer {
  id: string
  type: string
  layout?: Row
  paint?: Row
  minzoom?: number
  [more: string]: unknown
}

/** The layers of a style that was read from a file, each still to be looked at. */
export const layersOf = (style: unknown): Row[] | undefined =>
  isRow(style) && Array.isArray(style.layers) ? style.layers.filter(isRow) : undefined
