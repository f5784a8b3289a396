import { type Brush, glow, path, polygon, tinted } from './shapes.ts'

export const coneSize = { width: 200, height: 200 }

const blue = '#4285F4'

/** Draws a beam that starts at the user in the middle, and fades. */
export function drawCone(brush: Brush): void {
  const wedge = (left: number, low: number, high: number) =>
    polygon([
      [100, 100],
      [left, low],
      [100, high],
      [200 - left, low],
    ])
  const fill = (shape: Path2D, look: string | CanvasGradient) => {
    brush.fillStyle = look
    brush.fill(shape)
  }
  glow(brush, 12, () => fill(wedge(45, 30, 5), tinted(blue, 0.1)))
  glow(brush, 6, () => fill(wedge(58, 28, 10), tinted(blue, 0.15)))
  const beam = wedge(65, 25, 10)
  const light = brush.createLinearGradient(100, 100, 100, 5)
  light.addColorStop(0, tinted(blue, 0.5))
  light.addColorStop(1, tinted(blue, 0.08))
  fill(beam, light)
  path(brush, beam, tinted(blue, 0.3), 1.5)
  brush.lineCap = 'round'
  path(brush, new Path2D('M100 100V8'), tinted('#4FC3F7', 0.4), 3)
}
