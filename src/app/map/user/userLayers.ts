import type { GeoJSONSource, MapLibreMap } from 'maplibre-gl'
import type { GeoPoint } from '../../../core/maps/GeoPoint.ts'
import { attempt } from '../../../core/tools/attempt.ts'
import { placeData } from '../mapData.ts'
import { MarkerImages, markerScale } from '../markers/MarkerImages.ts'

const locationSource = 'user-location-source'
const headingSource = 'user-heading-source'
const cone = 'heading-cone'
const blue = '#4285F4'

export interface Whereabouts {
  readonly position?: GeoPoint
  /** The direction in which the user looks or drives, in degrees from north. */
  readonly heading: number
}

/** Adds empty layers for the user to a map whose style was just loaded. After that only their data change. */
export function addUserLayers(map: MapLibreMap): void {
  for (const source of [headingSource, locationSource]) {
    map.addSource(source, { type: 'geojson', data: placeData(undefined) })
  }
  map.addLayer({
    id: 'user-heading-cone',
    type: 'symbol',
    source: headingSource,
    layout: {
      'icon-image': cone,
      'icon-rotate': ['get', 'heading'],
      'icon-rotation-alignment': 'map',
      'icon-allow-overlap': true,
      'icon-ignore-placement': true,
    },
  })
  map.addLayer({
    id: 'user-location-glow',
    type: 'circle',
    source: locationSource,
    paint: {
      'circle-radius': 14,
      'circle-color': blue,
      'circle-opacity': 0.1,
      'circle-stroke-width': 1,
      'circle-stroke-color': blue,
      'circle-stroke-opacity': 0.15,
    },
  })
  map.addLayer({
    id: 'user-location-circle',
    type: 'circle',
    source: locationSource,
    paint: {
      'circle-radius': 5,
      'circle-color': blue,
      'circle-opacity': 0.95,
      'circle-stroke-width': 2,
      'circle-stroke-color': '#ffffff',
    },
  })
}

let drawnCone: Promise<ImageData> | undefined

/** Adds the picture of the cone to a style that was just loaded. */
export async function addCone(map: MapLibreMap, isWanted: () => boolean): Promise<void> {
  await attempt('GPS: Failed to add heading cone image to map: ', async () => {
    drawnCone ??= MarkerImages.headingCone()
    const picture = await drawnCone
    if (isWanted() && !map.hasImage(cone)) map.addImage(cone, picture, markerScale)
  })
}

/** Shows the user's dot and its cone. */
export function showUser(map: MapLibreMap, { position, heading }: Whereabouts): void {
  map.getSource<GeoJSONSource>(locationSource)?.setData(placeData(position))
  showHeading(map, { position, heading })
}

export function showHeading(map: MapLibreMap, { position, heading }: Whereabouts): void {
  // The source first: without a style, as while the phone has taken the graphics away, asking for a picture raises.
  const source = map.getSource<GeoJSONSource>(headingSource)
  if (source && map.hasImage(cone)) source.setData(placeData(position, { heading }))
}
