import type { Size } from '../../useSize.ts'

export interface Point {
  readonly x: number
  readonly y: number
}

/** How a picture lies in its frame: its scale, and how far its middle is from the middle of the frame. */
export interface Zoom extends Point {
  readonly scale: number
}

export const wholePicture: Zoom = { scale: 1, x: 0, y: 0 }

const smallest = 0.5
const largest = 4

/**
 * Zooms around a point that may move: what was under the fingers stays there. Points are measured from the frame's
 * middle.
 */
export function zoomedAround(zoom: Zoom, factor: number, from: Point, to: Point): Zoom {
  const scale = Math.min(largest, Math.max(smallest, zoom.scale * factor))
  const growth = scale / zoom.scale
  return { scale, x: to.x - (from.x - zoom.x) * growth, y: to.y - (from.y - zoom.y) * growth }
}

/** Where a picture comes to rest: never smaller than its frame allows, and never pulled away from an edge. */
export function settled(zoom: Zoom, frame: Size, picture: Size): Zoom {
  if (zoom.scale <= 1) return wholePicture
  const fit = Math.min(frame.width / picture.width, frame.height / picture.height)
  const held = (place: number, room: number, length: number) => {
    const reach = Math.max(0, (length * fit * zoom.scale - room) / 2)
    return Math.min(reach, Math.max(-reach, place))
  }
  return {
    scale: zoom.scale,
    x: held(zoom.x, frame.width, picture.width),
    y: held(zoom.y, frame.height, picture.height),
  }
}
