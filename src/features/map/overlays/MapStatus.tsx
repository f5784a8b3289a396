import type { MapLibreMap } from 'maplibre-gl'
import { useEffect, useState } from 'react'
import DoneIcon from '~icons/ic/round-check-circle'
import DownloadIcon from '~icons/ic/round-download'
import WaitingIcon from '~icons/ic/round-hourglass-empty'
import { onceMeant } from '../../../app/map/controls/onceMeant.ts'
import { useIsOnMap } from '../../../app/map/useIsOnMap.ts'
import { openPage } from '../../../app/navigation/openPages.ts'
import styles from './MapStatus.module.css'

interface MapStatusProps {
  map: MapLibreMap | undefined
  /** How many maps and houses there are, or why there are no houses. */
  text: string
  hasHouses: boolean
}

/** Below this zoom the user looks at the whole country, and it is no surprise that a part of it is empty. */
const regionZoom = 6

/** The line below the buttons of the map. Where this phone has no map it says so, and a tap leads to the downloads. */
export function MapStatus({ map, text, hasHouses }: MapStatusProps) {
  const { lat, lng, zoom } = useCamera(map)
  const isOnMap = useIsOnMap(lat, lng, map !== undefined, zoom)
  if (isOnMap === false && zoom >= regionZoom) {
    return (
      <button
        type="button"
        className={`${styles.status} ${styles.missing}`}
        onClick={() => onceMeant(() => void openPage('regionMaps'))}
      >
        <DownloadIcon width={14} height={14} />
        <span>لا خريطة لهذا المكان</span>
      </button>
    )
  }
  const Icon = hasHouses ? DoneIcon : WaitingIcon
  return (
    <p className={styles.status} data-done={hasHouses}>
      <Icon width={14} height={14} />
      <span>{text}</span>
    </p>
  )
}

const hundredths = (degrees: number) => Math.round(degrees * 100) / 100

/** The middle of the map and its zoom after each move, rounded: a small move needs no new look into the maps. */
function useCamera(map: MapLibreMap | undefined): { lat: number; lng: number; zoom: number } {
  const [camera, setCamera] = useState({ lat: 0, lng: 0, zoom: 0 })
  useEffect(() => {
    if (!map) return
    const read = () => {
      const { lat, lng } = map.getCenter()
      setCamera({ lat: hundredths(lat), lng: hundredths(lng), zoom: Math.floor(map.getZoom()) })
    }
    read()
    const moves = map.on('moveend', read)
    return () => moves.unsubscribe()
  }, [map])
  return camera
}
