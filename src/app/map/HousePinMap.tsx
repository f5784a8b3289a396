import type { MapLibreMap, MapOptions } from 'maplibre-gl'
import { useEffect, useEffectEvent, useState } from 'react'
import { attempt } from '../../core/tools/attempt.ts'
import { MapView } from './MapView.tsx'
import type { PinFlags } from './markers/drawPin.ts'
import { MarkerImages, markerScale } from './markers/MarkerImages.ts'

interface HousePinMapProps {
  latitude: number
  longitude: number
  flags: PinFlags
  options: MapOptionsOfView
}
type MapOptionsOfView = Omit<MapOptions, 'container' | 'style' | 'center'>

const image = 'detail-house-pin'
const source = 'house-marker-source'

/** A map around one house, with its pin. */
export function HousePinMap({ latitude, longitude, flags, options }: HousePinMapProps) {
  // A new object for each style that the map has taken: what lay over the last one is gone.
  const [dressed, setDressed] = useState<{ map: MapLibreMap }>()

  const placeHousePin = useEffectEvent(({ map }: { map: MapLibreMap }, pin: ImageData) => {
    if (map.hasImage(image)) return map.updateImage(image, pin)
    map.addImage(image, pin, markerScale)
    map.addSource(source, {
      type: 'geojson',
      data: { type: 'Feature', properties: {}, geometry: { type: 'Point', coordinates: [longitude, latitude] } },
    })
    map.addLayer({
      id: 'house-marker-symbol',
      type: 'symbol',
      source,
      layout: {
        'icon-image': image,
        'icon-size': 0.72,
        'icon-anchor': 'bottom',
        'icon-allow-overlap': true,
        'icon-ignore-placement': true,
      },
    })
  })

  const draw = useEffectEvent(() => MarkerImages.detailPin(flags))
  const look = JSON.stringify(flags)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new look is drawn anew
  useEffect(() => {
    if (!dressed) return
    let isOver = false
    void attempt('HouseMiniMap: pin image add failed: ', async () => {
      const pin = await draw()
      if (!isOver) placeHousePin(dressed, pin)
    })
    return () => {
      isOver = true
    }
  }, [dressed, look])

  return (
    <MapView options={{ ...options, center: [longitude, latitude] }} onStyleLoaded={(map) => setDressed({ map })} />
  )
}
