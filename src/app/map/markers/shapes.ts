export type Brush = OffscreenCanvasRenderingContext2D

type Point = readonly [x: number, y: number]

/** A colour, written as #rrggbb, with an opacity from 0 to 1. */
export const tinted = (color: string, opacity: number): string =>
  color +
  Math.round(opacity * 255)
    .toString(16)
    .padStart(2, '0')

/** A hexagon that stands on its tip: the first corner is on top, the fourth at the bottom. */
const hexagonVertices = (x: number, y: number, radius: number): Point[] =>
  [0, 1, 2, 3, 4, 5].map((corner) => {
    const angle = ((60 * corner - 90) * Math.PI) / 180
    return [x + radius * Math.cos(angle), y + radius * Math.sin(angle)]
  })

export function polygon(points: readonly Point[]): Path2D {
  const shape = new Path2D()
  for (const [x, y] of points) shape.lineTo(x, y)
  shape.closePath()
  return shape
}

export const hexagonPath = (x: number, y: number, radius: number): Path2D => polygon(hexagonVertices(x, y, radius))

/** A hexagon with a curved tail below, which points at a place. */
export function hexagonPinPath(x: number, y: number, radius: number, tail: number): Path2D {
  const corners = hexagonVertices(x, y, radius)
  const foot = y + radius
  const shape = new Path2D()
  for (const [cornerX, cornerY] of corners.slice(0, 3)) shape.lineTo(cornerX, cornerY)
  const near = 0.08 * radius
  const far = 0.3 * radius
  shape.bezierCurveTo(x + far, foot + 0.3 * tail, x + near, foot + 0.7 * tail, x, foot + tail)
  shape.bezierCurveTo(x - near, foot + 0.7 * tail, x - far, foot + 0.3 * tail, x, foot)
  for (const [cornerX, cornerY] of corners.slice(4)) shape.lineTo(cornerX, cornerY)
  shape.closePath()
  return shape
}

export function path(brush: Brush, shape: Path2D, color: string, width: number): void {
  brush.strokeStyle = color
  brush.lineWidth = width
  brush.stroke(shape)
}

export function circle(brush: Brush, x: number, y: number, radius: number, color: string): void {
  brush.fillStyle = color
  brush.beginPath()
  brush.arc(x, y, radius, 0, 2 * Math.PI)
  brush.fill()
}

/** Gives soft edges to everything that `draw` draws. */
export function glow(brush: Brush, softness: number, draw: () => void): void {
  brush.filter = `blur(${softness}px)`
  draw()
  brush.filter = 'none'
}

interface Dots {
  readonly x: number
  readonly y: number
  readonly radius: number
  readonly color: string
  readonly size: number
}

/** A small light at each corner of a hexagon. */
export function dots(brush: Brush, { x, y, radius, color, size }: Dots): void {
  for (const [cornerX, cornerY] of hexagonVertices(x, y, radius)) light(brush, cornerX, cornerY, size, color, 0.9, 0.15)
}

function light(brush: Brush, x: number, y: number, size: number, color: string, inner: number, outer: number): void {
  circle(brush, x, y, size, tinted(color, inner))
  circle(brush, x, y, 2 * size, tinted(color, outer))
}

interface Stem {
  readonly from: number
  readonly to: number
  readonly color: string
  readonly width: number
  readonly size: number
}

/** The line from the body down to the place, which ends in a dot. */
export function stem(brush: Brush, { from, to, color, width, size }: Stem): void {
  const line = new Path2D()
  line.moveTo(140, from)
  line.lineTo(140, to)
  path(brush, line, color, width)
  light(brush, 140, to, size, color, 1, 0.2)
}
