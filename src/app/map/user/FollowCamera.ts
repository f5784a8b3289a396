import type { CameraOptions, MapLibreEvent, MapLibreMap, MapTouchEvent } from 'maplibre-gl'
import type { GeoPoint } from '../../../core/maps/GeoPoint.ts'
import type { Whereabouts } from './userLayers.ts'

const tilt = 60
/** At this zoom the streets ahead can be read. */
const farthest = 16.5

/**
 * The zoom and tilt of the camera while it follows. They outlive the map, which is created again when its tab is
 * reopened.
 */
export interface Height {
  zoom: number
  pitch: number
}
export const firstHeight: Height = { zoom: farthest, pitch: tilt }

/** Pass this with a move that a button makes: it then counts as the user's own, as one by finger does. */
export const byButton = { isByButton: true }
const isUsers = (event: MapLibreEvent<unknown> & Partial<typeof byButton>) =>
  !!event.originalEvent || !!event.isByButton

/**
 * Keeps the camera behind the user, turned the way the phone points. It pauses while the user moves the map, by finger
 * or by button, and afterwards keeps the zoom and tilt that the user has chosen.
 */
export class FollowCamera {
  /** The number of fingers on the map. Fingers on a card above the map don't count. */
  private fingers = 0
  /** The last move was the user's own, by finger or by button. */
  private isUsersMove = false

  constructor(
    readonly map: MapLibreMap,
    private readonly height: Height,
  ) {}

  /** Watches how the user moves the map, until the returned function is called. */
  listen(): () => void {
    const count = ({ originalEvent }: MapTouchEvent) => {
      this.fingers = originalEvent.targetTouches.length
    }
    const subscriptions = [
      this.map.on('touchstart', count),
      this.map.on('touchend', count),
      this.map.on('touchcancel', count),
      this.map.on('movestart', (event) => {
        this.isUsersMove = isUsers(event)
      }),
      this.map.on('move', (event) => {
        if (!isUsers(event)) return
        this.height.zoom = this.map.getZoom()
        this.height.pitch = this.map.getPitch() || this.height.pitch
      }),
    ]
    return () => {
      for (const subscription of subscriptions) subscription.unsubscribe()
    }
  }

  start(user: Whereabouts): void {
    this.height.zoom = Math.min(Math.max(this.map.getZoom(), farthest), 18)
    this.height.pitch = tilt
    this.goBehind(user, 500)
  }

  step(user: Whereabouts): void {
    // After a button or a double tap the map moves for a moment. The next position must not cut that short.
    const isInHand = this.fingers > 0 || (this.isUsersMove && this.map.isMoving())
    if (!isInHand) this.goBehind(user, 300)
  }

  /** Turns the camera with the compass. Does nothing while the map is moving: the next reading comes soon enough. */
  turn(user: Whereabouts): void {
    if (user.position && !this.fingers && !this.map.isMoving()) this.map.jumpTo(this.behind(user, user.position))
  }

  /** Looks straight down again, with north on top. */
  rise(place: GeoPoint | undefined): void {
    this.map.easeTo({ ...(place && { center: centerOf(place) }), bearing: 0, pitch: 0, duration: 500 })
  }

  /** Brings a place into sight, with north on top again. Under a finger the map stays as it is. */
  goTo(place: GeoPoint, zoom: number, duration: number): void {
    if (!this.fingers) this.map.easeTo({ center: centerOf(place), zoom, bearing: 0, pitch: 0, duration })
  }

  private goBehind(user: Whereabouts, duration: number): void {
    if (user.position) this.map.easeTo({ ...this.behind(user, user.position), duration })
  }

  private behind({ heading }: Whereabouts, position: GeoPoint): CameraOptions {
    return { center: centerOf(position), bearing: heading, ...this.height }
  }
}

const centerOf = ({ latitude, longitude }: GeoPoint): [number, number] => [longitude, latitude]
