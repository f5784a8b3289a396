import { useEffect } from 'react'
import { tileServer } from '../../core/maps/tileServer.ts'
import type { DressedMap } from './MapView.tsx'

/** Shows or hides schools, shops and other places on the map. */
export function useShownPlaces(dressed: DressedMap | undefined, isShown: boolean): void {
  useEffect(() => {
    const map = dressed?.map
    for (const id of tileServer.poiLayerIds) {
      if (map?.getLayer(id)) map.setLayoutProperty(id, 'visibility', isShown ? 'visible' : 'none')
    }
  }, [dressed, isShown])
}
