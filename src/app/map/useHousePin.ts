import type { GeoJSONSource, MapLibreMap } from 'maplibre-gl'
import { useEffect, useEffectEvent } from 'react'
import type { GeoPoint } from '../../core/maps/GeoPoint.ts'
import { attempt } from '../../core/tools/attempt.ts'
import type { DressedMap } from './MapView.tsx'
import { placeData } from './mapData.ts'
import type { PinFlags } from './markers/drawPin.ts'
import { MarkerImages, markerScale } from './markers/MarkerImages.ts'

const image = 'detail-house-pin'
const source = 'house-marker-source'
export const housePinLayer = 'house-marker-symbol'

interface HousePin {
  /** Without one there is no pin. */
  place: GeoPoint | undefined
  flags: PinFlags
  size?: number
  /** The layer that must stay above the pin. */
  below?: string
}

/** The pin of the one house that a map is about. */
export function useHousePin(dressed: DressedMap | undefined, { place, flags, size = 0.72, below }: HousePin): void {
  const placePin = useEffectEvent((map: MapLibreMap, picture: ImageData) => {
    if (map.getSource(source)) return map.updateImage(image, picture)
    // This raises while a style is loading, and the next call tries again. So it comes first.
    map.addSource(source, { type: 'geojson', data: placeData(place) })
    map.addImage(image, picture, markerScale)
    map.addLayer(
      {
        id: housePinLayer,
        type: 'symbol',
        source,
        layout: {
          'icon-image': image,
          'icon-size': size,
          'icon-anchor': 'bottom',
          'icon-allow-overlap': true,
          'icon-ignore-placement': true,
        },
      },
      below,
    )
  })

  const draw = useEffectEvent(() => MarkerImages.detailPin(flags))
  const look = JSON.stringify(flags)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new look is drawn anew
  useEffect(() => {
    if (!dressed) return
    let isOver = false
    void attempt('[useHousePin] pin image add failed: ', async () => {
      const picture = await draw()
      if (!isOver) placePin(dressed.map, picture)
    })
    return () => {
      isOver = true
    }
  }, [dressed, look])

  const latitude = place?.latitude
  const longitude = place?.longitude
  useEffect(() => {
    const moved = latitude === undefined || longitude === undefined ? undefined : { latitude, longitude }
    dressed?.map.getSource<GeoJSONSource>(source)?.setData(placeData(moved))
  }, [dressed, latitude, longitude])
}
