import type { MapOptions } from 'maplibre-gl'
import { useState } from 'react'
import { type DressedMap, MapView } from './MapView.tsx'
import type { PinFlags } from './markers/drawPin.ts'
import { useHousePin } from './useHousePin.ts'

interface HousePinMapProps {
  latitude: number
  longitude: number
  flags: PinFlags
  options: Omit<MapOptions, 'container' | 'style' | 'center'>
}

/** A map around one house, with its pin. */
export function HousePinMap({ latitude, longitude, flags, options }: HousePinMapProps) {
  const [dressed, setDressed] = useState<DressedMap>()
  useHousePin(dressed, { place: { latitude, longitude }, flags })
  return (
    <MapView options={{ ...options, center: [longitude, latitude] }} onStyleLoaded={(map) => setDressed({ map })} />
  )
}
