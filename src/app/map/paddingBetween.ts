import type { MapLibreMap } from 'maplibre-gl'

/** How much of a map lies under the page's bars and cards, in pixels. */
export interface Covered {
  readonly top: number
  readonly bottom: number
}

/** What is framed on a map stands between what covers it. On a low screen it keeps a part of the height all the same. */
export function paddingBetween(map: MapLibreMap, { top, bottom }: Covered, side: number) {
  const share = Math.min(1, (0.6 * map.getContainer().clientHeight) / (top + bottom))
  return { top: share * top, bottom: share * bottom, left: side, right: side }
}
