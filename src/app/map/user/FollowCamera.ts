import type { CameraOptions, MapLibreMap, MapTouchEvent } from 'maplibre-gl'
import type { GeoPoint } from '../../../core/maps/GeoPoint.ts'
import type { Whereabouts } from './userLayers.ts'

const tilt = 60
/** From here the streets ahead can be read. */
const farthest = 16.5

/**
 * Rides behind the user, turned as he is. Fingers on the map have it to themselves: the height and the tilt that they
 * leave are kept.
 */
export class FollowCamera {
  private zoom = farthest
  private pitch = tilt
  private fingers = 0

  constructor(readonly map: MapLibreMap) {}

  /** Heeds the fingers, until the given end is called. */
  listen(): () => void {
    const count = ({ originalEvent }: MapTouchEvent) => {
      this.fingers = originalEvent.touches.length
    }
    const subscriptions = [
      this.map.on('touchstart', count),
      this.map.on('touchend', count),
      this.map.on('touchcancel', count),
      // Only the user's moves bring an event of their own.
      this.map.on('move', ({ originalEvent }) => {
        if (!originalEvent) return
        this.zoom = this.map.getZoom()
        this.pitch = this.map.getPitch() || this.pitch
      }),
    ]
    return () => {
      for (const subscription of subscriptions) subscription.unsubscribe()
    }
  }

  start(user: Whereabouts): void {
    this.zoom = Math.min(Math.max(this.map.getZoom(), farthest), 18)
    this.pitch = tilt
    this.step(user, 500)
  }

  step(user: Whereabouts, duration = 300): void {
    if (user.position && !this.fingers) this.map.easeTo({ ...this.behind(user, user.position), duration })
  }

  /** A flight that is under way ends first: the compass speaks again at once. */
  turn(user: Whereabouts): void {
    if (user.position && !this.fingers && !this.map.isMoving()) this.map.jumpTo(this.behind(user, user.position))
  }

  /** Looks down from above again, north on top. */
  rise(place: GeoPoint | undefined): void {
    this.map.easeTo({ ...(place && { center: centerOf(place) }), bearing: 0, pitch: 0, duration: 500 })
  }

  goTo(place: GeoPoint, zoom: number, duration: number): void {
    this.map.easeTo({ center: centerOf(place), zoom, duration })
  }

  private behind({ heading }: Whereabouts, position: GeoPoint): CameraOptions {
    return { center: centerOf(position), bearing: heading, zoom: this.zoom, pitch: this.pitch }
  }
}

const centerOf = ({ latitude, longitude }: GeoPoint): [number, number] => [longitude, latitude]
