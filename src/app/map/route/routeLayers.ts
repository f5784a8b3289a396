import type { GeoJSONSource, MapLibreMap } from 'maplibre-gl'
import { lineData } from '../mapData.ts'
import type { Route } from './Route.ts'

const source = 'route-source'

/** Pins are drawn below this layer. */
export const lowestRouteLayer = 'route-line-layer-dash'

/** A glow, a wide line, and the line itself. */
const layers = [
  { id: lowestRouteLayer, width: 16, opacity: 0.06 },
  { id: 'route-line-layer-bg', width: 8, opacity: 0.18 },
  { id: 'route-line-layer', width: 4, opacity: 0.85 },
]

/** Adds empty layers for a route to a map whose style was just loaded. After that only their line and colour change. */
export function addRouteLayers(map: MapLibreMap): void {
  map.addSource(source, { type: 'geojson', data: lineData([]), maxzoom: 18, buffer: 128, tolerance: 0.375 })
  for (const { id, width, opacity } of layers) {
    map.addLayer({
      id,
      type: 'line',
      source,
      layout: { 'line-cap': 'round', 'line-join': 'round' },
      paint: { 'line-width': width, 'line-opacity': opacity },
    })
  }
}

export function showRoute(map: MapLibreMap, route: Route | undefined): void {
  for (const { id } of layers) {
    if (map.getLayer(id)) map.setPaintProperty(id, 'line-color', route?.isStraight ? '#FF9800' : '#00e676')
  }
  map.getSource<GeoJSONSource>(source)?.setData(lineData(route?.points ?? []))
}
