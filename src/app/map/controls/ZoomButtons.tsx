import type { MapLibreMap } from 'maplibre-gl'
import CloserIcon from '~icons/ic/round-add'
import FartherIcon from '~icons/ic/round-remove'
import type { GeoPoint } from '../../../core/maps/GeoPoint.ts'
import { byButton } from '../user/FollowCamera.ts'
import { MapButton } from './MapButton.tsx'

interface ZoomButtonsProps {
  map: MapLibreMap | undefined
  /** If this place is in sight, it stays where it is on the screen while the map zooms. */
  pin?: GeoPoint
}

export function ZoomButtons({ map, pin }: ZoomButtonsProps) {
  function zoom(by: 1 | -1): void {
    if (!map) return
    const place = pin && { lng: pin.longitude, lat: pin.latitude }
    const around = place && map.getBounds().contains(place) ? place : undefined
    map.zoomTo(map.getZoom() + by, { duration: 300, around }, byButton)
  }
  return (
    <>
      <MapButton icon={CloserIcon} label="تكبير" onTap={() => zoom(1)} />
      <MapButton icon={FartherIcon} label="تصغير" onTap={() => zoom(-1)} />
    </>
  )
}
