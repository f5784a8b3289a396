import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { GeoPoint } from '../../../core/maps/GeoPoint.ts'
import { errorText } from '../../../core/tools/attempt.ts'
import { log } from '../../../core/tools/log.ts'
import { showErrorSnackBar, showSuccessSnackBar } from '../../messages/snackBars.ts'
import type { DressedMap } from '../MapView.tsx'
import { type Covered, paddingBetween } from '../paddingBetween.ts'
import { isExact } from '../user/locationMessages.ts'
import type { UserOnMap } from '../user/useUserOnMap.ts'
import { type Destination, distanceText, findRoute, type Route } from './Route.ts'
import { showRoute } from './routeLayers.ts'

interface Options {
  /** The covered parts of the map. The route is shown in the area that is left. */
  covered: Covered
  /** The message for a line that follows no road. */
  straight: string
}

export interface ShownRoute {
  readonly route: Route | undefined
  readonly isLoading: boolean
  readonly leadTo: (house: Destination) => Promise<void>
  readonly end: () => void
}

/** Shows the way to a house. The earlier route stays until the new one is there. */
export function useRoute(dressed: DressedMap | undefined, user: UserOnMap, options: Options): ShownRoute {
  const [route, setRoute] = useState<Route>()
  const [isLoading, setIsLoading] = useState(false)
  const isHere = useRef(false)
  useEffect(() => {
    isHere.current = true
    return () => {
      isHere.current = false
    }
  }, [])

  useEffect(() => {
    if (dressed) showRoute(dressed.map, route)
  }, [dressed, route])

  const frame = useEffectEvent(({ points: [from], to }: Route) => {
    if (dressed && from) {
      dressed.map.fitBounds(boxAround(from, to), {
        padding: paddingBetween(dressed.map, options.covered, 80),
        duration: 800,
      })
    }
  })
  useEffect(() => {
    if (route) frame(route)
  }, [route])

  async function locate() {
    const endMessage = showSuccessSnackBar('جارِ تشغيل GPS...', 'var(--primary)')
    return user.locate(true).finally(endMessage)
  }

  async function lead(to: Destination): Promise<void> {
    const from = user.here() ?? (await locate())
    if (!from) return
    const found = await findRoute(from, to)
    if (!isHere.current) return
    setRoute(found)
    const { isStraight, distanceMeters } = found
    const way = `${to.title} — ${distanceText(distanceMeters)}`
    showSuccessSnackBar(
      isStraight ? `🚗 اتجاه إلى ${way} (${options.straight})` : `🚗 الطريق إلى ${way}`,
      isStraight || !isExact(from) ? 'var(--warning)' : 'var(--success)',
    )
  }

  async function leadTo(house: Destination): Promise<void> {
    if (isLoading) return
    setIsLoading(true)
    try {
      await lead(house)
    } catch (error) {
      log(`Route error: ${errorText(error)}`)
      if (isHere.current) showErrorSnackBar('فشل رسم الطريق — تحقق من اتصالك بالإنترنت')
    } finally {
      setIsLoading(false)
    }
  }

  return { route, isLoading, leadTo, end: () => setRoute(undefined) }
}

const margin = 0.02

const boxAround = (a: GeoPoint, b: GeoPoint): [west: number, south: number, east: number, north: number] => [
  Math.min(a.longitude, b.longitude) - margin,
  Math.min(a.latitude, b.latitude) - margin,
  Math.max(a.longitude, b.longitude) + margin,
  Math.max(a.latitude, b.latitude) + margin,
]
