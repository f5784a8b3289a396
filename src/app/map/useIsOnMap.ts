import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { deviceStore } from '../../core/device/deviceStore.ts'
import { isOnDeviceMap } from '../../core/maps/isOnDeviceMap.ts'
import { regionFilesCell } from '../../core/maps/regionFilesCell.ts'
import { attempt } from '../../core/tools/attempt.ts'

/**
 * Whether a map on this device shows the place, at this zoom if one is given. It is `undefined` until the first answer;
 * afterwards the last answer stays until the next one.
 */
export function useIsOnMap(latitude: number, longitude: number, isAsked: boolean, zoom?: number): boolean | undefined {
  const files = useAtomValue(regionFilesCell, { store: deviceStore })
  const [isOnMap, setIsOnMap] = useState<boolean>()
  useEffect(() => {
    if (!isAsked || !files) return
    let isGone = false
    void attempt('[useIsOnMap] tile server init error: ', async () => {
      const found = files.length > 0 && (await isOnDeviceMap(latitude, longitude, zoom))
      if (!isGone) setIsOnMap(found)
    })
    return () => {
      isGone = true
    }
  }, [isAsked, files, latitude, longitude, zoom])
  return isOnMap
}
