import type { CameraOptions, MapLibreEvent, MapLibreMap, MapTouchEvent } from 'maplibre-gl'
import type { GeoPoint } from '../../../core/maps/GeoPoint.ts'
import type { Whereabouts } from './userLayers.ts'

const tilt = 60
/** From here the streets ahead can be read. */
const farthest = 16.5

/** What the camera keeps on a ride. It outlives the map, which is made anew when its tab is opened again. */
export interface Height {
  zoom: number
  pitch: number
}
export const firstHeight: Height = { zoom: farthest, pitch: tilt }

/** To be handed to the map with a move that a button makes: it counts as the user's own, as one by finger does. */
export const byButton = { isByButton: true }
const isUsers = (event: MapLibreEvent<unknown> & Partial<typeof byButton>) =>
  !!event.originalEvent || !!event.isByButton

/**
 * Keeps the camera behind the user, turned the way the phone points. It pauses while the user moves the map, by finger
 * or by button, and then keeps the height and the tilt that this has given it.
 */
export class FollowCamera {
  private fingers = 0
  /** A button's move takes a moment, and would be cut short by the next reading of the position. */
  private isButtonMoving = false

  constructor(
    readonly map: MapLibreMap,
    private readonly height: Height,
  ) {}

  /** Heeds the user, until the given end is called. */
  listen(): () => void {
    const count = ({ originalEvent }: MapTouchEvent) => {
      this.fingers = originalEvent.touches.length
    }
    const subscriptions = [
      this.map.on('touchstart', count),
      this.map.on('touchend', count),
      this.map.on('touchcancel', count),
      this.map.on('movestart', (event) => {
        this.isButtonMoving = isUsers(event) && !event.originalEvent
      }),
      this.map.on('moveend', () => {
        this.isButtonMoving = false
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
    this.step(user, 500)
  }

  step(user: Whereabouts, duration = 300): void {
    if (user.position && !this.fingers && !this.isButtonMoving) {
      this.map.easeTo({ ...this.behind(user, user.position), duration })
    }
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
    return { center: centerOf(position), bearing: heading, ...this.height }
  }
}

const centerOf = ({ latitude, longitude }: GeoPoint): [number, number] => [longitude, latitude]
