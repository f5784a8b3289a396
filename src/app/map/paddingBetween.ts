import type { MapLibreMap } from 'maplibre-gl'

/** How much of a map lies under the page's bars and cards, in pixels. */
export interface Covered {
  readonly top: number
  readonly bottom: number
}

/**
 * Keeps what is framed on a map between the things that cover it. On a low screen at least 40 % of the height are left.
 */
export function paddingBetween(map: MapLibreMap, { top, bottom }: Covered, side: number) {
  const share = Math.min(1, (0.6 * map.getContainer().clientHeight) / (top + bottom))
  return { top: share * top, bottom: share * bottom, left: side, right: side }
}
