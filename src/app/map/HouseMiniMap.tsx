import { useAtomValue } from 'jotai'
import { useEffect, useRef, useState } from 'react'
import MapIcon from '~icons/ic/outline-map'
import { deviceStore } from '../../core/device/deviceStore.ts'
import { isOnDeviceMap } from '../../core/maps/isOnDeviceMap.ts'
import { regionFilesCell } from '../../core/maps/regionFilesCell.ts'
import { attempt } from '../../core/tools/attempt.ts'
import { useIsVisible } from '../navigation/layerContext.ts'
import { openPage } from '../navigation/openPages.ts'
import { useIsNearAndStill } from '../useIsNearAndStill.ts'
import styles from './HouseMiniMap.module.css'
import { HousePinMap } from './HousePinMap.tsx'
import type { PinFlags } from './markers/drawPin.ts'

interface HouseMiniMapProps {
  /** Both are 0 for a house without a place. */
  latitude: number
  longitude: number
  flags: PinFlags
}

/**
 * Where a house stands, small: a tap is for whoever shows it. The map is made when it comes into sight, and given up
 * while another page covers this one: a phone draws few maps at a time.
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
        <Notice text="الخريطة غير متاحة لهذا الإعلان" />
      ) : isOnMap === false ? (
        <button
          type="button"
          className={styles.way}
          onClick={(event) => {
            event.stopPropagation()
            void openPage('regionMaps')
          }}
        >
          <Notice text="لا توجد خرائط — حمّل منطقة أولاً" />
        </button>
      ) : (
        <>
          <Notice text="جارِ تحميل الخريطة..." />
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

const Notice = ({ text }: { text: string }) => (
  <span className={styles.notice}>
    <MapIcon width={28} height={28} />
    {text}
  </span>
)

/** Whether a map on this device shows the place; nothing while that is being found out. */
function useIsOnMap(latitude: number, longitude: number, isAsked: boolean): boolean | undefined {
  const files = useAtomValue(regionFilesCell, { store: deviceStore })
  const [isOnMap, setIsOnMap] = useState<boolean>()
  useEffect(() => {
    if (!isAsked || !files) return
    let isGone = false
    void attempt('HouseMiniMap: tile server init error: ', async () => {
      const found = files.length > 0 && (await isOnDeviceMap(latitude, longitude))
      if (!isGone) setIsOnMap(found)
    })
    return () => {
      isGone = true
    }
  }, [isAsked, files, latitude, longitude])
  return isOnMap
}
