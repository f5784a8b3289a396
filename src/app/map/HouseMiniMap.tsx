import { useRef } from 'react'
import { useIsVisible } from '../navigation/layerContext.ts'
import { useIsNearAndStill } from '../useIsNearAndStill.ts'
import styles from './HouseMiniMap.module.css'
import { HousePinMap } from './HousePinMap.tsx'
import { MapNotice, NoMapNotice } from './MapNotice.tsx'
import type { PinFlags } from './markers/drawPin.ts'
import { useIsOnMap } from './useIsOnMap.ts'

interface HouseMiniMapProps {
  /** Both are 0 for a house without a place. */
  latitude: number
  longitude: number
  flags: PinFlags
}

/**
 * A small map with one house. Taps are left to the parent. The map is created when it comes into sight, and removed
 * while another page covers this one, since a phone can draw only few maps at a time.
 */
export function HouseMiniMap({ latitude, longitude, flags }: HouseMiniMapProps) {
  const box = useRef<HTMLDivElement>(null)
  const isDue = useIsNearAndStill(box)
  const isVisible = useIsVisible()
  const hasPlace = latitude !== 0 && longitude !== 0
  const isOnMap = useIsOnMap(latitude, longitude, isDue && hasPlace)

  return (
    <div ref={box} className={styles.box}>
      {!hasPlace ? (
        <MapNotice text="الخريطة غير متاحة لهذا الإعلان" />
      ) : isOnMap === false ? (
        <NoMapNotice />
      ) : (
        <>
          <MapNotice text="جارِ تحميل الخريطة..." />
          {isOnMap && isVisible && (
            <HousePinMap
              latitude={latitude}
              longitude={longitude}
              flags={flags}
              options={{ zoom: 14, minZoom: 12, maxZoom: 17, cooperativeGestures: true, dragRotate: false }}
            />
          )}
        </>
      )}
    </div>
  )
}
