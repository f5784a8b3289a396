import { useAtomValue } from 'jotai'
import type { MapLibreMap, MapMouseEvent, MapOptions } from 'maplibre-gl'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { deviceStore } from '../../core/device/deviceStore.ts'
import { mapThemeCell } from '../../core/maps/MapThemeService.ts'
import { regionFilesCell } from '../../core/maps/regionFilesCell.ts'
import { tileServerAddress } from '../../core/maps/server/TileServer.ts'
import { attempt } from '../../core/tools/attempt.ts'
import { appUpdate } from '../start/appUpdate.ts'
import { useRetry } from '../useRetry.ts'
import { MapNotice } from './MapNotice.tsx'
import styles from './MapView.module.css'

/**
 * A map whose style has loaded. Each style gives a new object, since loading one removes all that the app has drawn on
 * the map: draw it again for the new object. While a style loads there are no layers, and changing one raises an error,
 * so ask `getLayer` first.
 */
export interface DressedMap {
  readonly map: MapLibreMap
}

/** Changing only the differences would keep old images, which can't be added again. */
const anew = { diff: false }

interface MapViewProps {
  /**
   * The first camera, its limits and the gestures. They are read when the map is created, and later changes are
   * ignored.
   */
  options: Omit<MapOptions, 'container' | 'style'>
  /** Change this number to ask again for a style that failed to load. */
  tries?: number
  /**
   * Adds the app's own layers to the map. Called after each new style, since loading one removes all sources, layers
   * and images.
   */
  onStyleLoaded?: (map: MapLibreMap) => void
  onClick?: (event: MapMouseEvent) => void
  /** Called when this phone can't draw maps at all. A notice is then shown in place of the map. */
  onUnsupported?: () => void
}

/**
 * The map of every screen, in the colours that the user has chosen for maps. When they change, or when a region was
 * downloaded or deleted, the camera stays where it is. As long as the map is drawn, it uses one of the few WebGL contexts
 * of a phone.
 */
export function MapView({ options, tries = 0, onStyleLoaded, onClick, onUnsupported }: MapViewProps) {
  const theme = useAtomValue(mapThemeCell, { store: deviceStore })
  const files = useAtomValue(regionFilesCell, { store: deviceStore })
  const regions = files?.flatMap(({ key, isOpen }) => (isOpen ? key : [])) ?? []
  const generation = encodeURIComponent(`${tries}-${regions.join()}`)
  const style = `${tileServerAddress}/styles/osm.json?theme=${theme}&v=${generation}`
  const place = useRef<HTMLDivElement>(null)
  const [map, setMap] = useState<MapLibreMap>()
  const [isUnsupported, setIsUnsupported] = useState(false)
  const [isMissing, setIsMissing] = useState(false)
  useRetry(isMissing, () => setIsMissing(false))

  const shownStyle = useRef(style)
  const create = useEffectEvent((container: HTMLElement, createMap: (options: MapOptions) => MapLibreMap) => {
    shownStyle.current = style
    try {
      return createMap({ ...options, container, style })
    } catch (error) {
      setIsUnsupported(true)
      onUnsupported?.()
      throw error
    }
  })
  const dress = useEffectEvent((loaded: MapLibreMap) => onStyleLoaded?.(loaded))
  const click = useEffectEvent((event: MapMouseEvent) => onClick?.(event))

  useEffect(() => {
    if (isMissing) return
    let made: MapLibreMap | undefined
    let isGone = false
    void attempt('[MapView] no map: ', async () => {
      // The library is large, so it is loaded with the first map.
      const library = await attempt('[MapView] no library: ', () => import('./createMap.ts'))
      if (isGone || !place.current) return
      if (!library) {
        setIsMissing(true)
        await appUpdate.reloadIfOutdated()
        return
      }
      const map = create(place.current, library.createMap)
      made = map
      map.on('style.load', () => dress(map))
      map.on('click', (event) => click(event))
      // A resting app may lose its graphics. The library then brings back what the map showed at that moment.
      map.on('webglcontextrestored', () => map.setStyle(shownStyle.current, anew))
      setMap(map)
    })
    return () => {
      isGone = true
      made?.remove()
    }
  }, [isMissing])

  useEffect(() => {
    if (!map || shownStyle.current === style) return
    shownStyle.current = style
    map.setStyle(style, anew)
  }, [map, style])

  return (
    <div className={styles.place} dir="ltr">
      <div ref={place} className={styles.map} />
      {isUnsupported && (
        <div className={styles.notice} dir="rtl">
          <MapNotice text="هذا الجهاز لا يستطيع عرض الخرائط" />
        </div>
      )}
      {isMissing && (
        <div className={styles.notice} dir="rtl">
          <MapNotice text="تعذّر تحميل الخريطة — تحقق من اتصالك بالإنترنت" />
        </div>
      )}
    </div>
  )
}
