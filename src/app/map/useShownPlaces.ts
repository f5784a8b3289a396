import { useEffect } from 'react'
import { tileServer } from '../../core/maps/tileServer.ts'
import type { DressedMap } from './MapView.tsx'

/** Shows or hides schools, shops and what else a map knows of. */
export function useShownPlaces(dressed: DressedMap | undefined, isShown: boolean): void {
  useEffect(() => {
    for (const id of dressed ? tileServer.poiLayerIds : []) {
      dressed?.map.setLayoutProperty(id, 'visibility', isShown ? 'visible' : 'none')
    }
  }, [dressed, isShown])
}
