import { type Brush, dots, glow, hexagonPath, hexagonPinPath, path, stem, tinted } from './shapes.ts'

export const clusterSize = { width: 280, height: 280 }

const textSize = (count: number) => (count < 10 ? 42 : count < 100 ? 34 : 28)

/** Draws the sign for several houses that are close together: the pin's hexagon, with their number in it. */
export function drawCluster(brush: Brush, color: string, count: number): void {
  const body = hexagonPinPath(140, 120, 80, 60)
  for (const ring of [3, 2, 1]) {
    glow(brush, 10 + 7 * ring, () => {
      brush.fillStyle = tinted(color, 0.07 * ring)
      brush.fill(hexagonPinPath(140, 120, 80 + 14 * ring, 60 + 8 * ring))
    })
  }
  const night = brush.createLinearGradient(140, 30, 140, 270)
  night.addColorStop(0, '#0A0E1A')
  night.addColorStop(1, '#141B2D')
  brush.fillStyle = night
  brush.fill(body)
  const light = brush.createRadialGradient(140, 110, 0, 140, 110, 96)
  light.addColorStop(0, tinted(color, 0.5))
  light.addColorStop(1, tinted(color, 0.1))
  brush.fillStyle = light
  brush.fill(body)

  glow(brush, 3, () => path(brush, body, color, 4))
  path(brush, body, tinted(color, 0.9), 2.5)
  path(brush, hexagonPath(140, 116, 57.6), tinted(color, 0.25), 1.5)
  dots(brush, { x: 140, y: 116, radius: 76, color, size: 4 })
  stem(brush, { from: 177.6, to: 260, color, width: 3, size: 5 })

  brush.font = `800 ${textSize(count)}px sans-serif`
  brush.textAlign = 'center'
  brush.textBaseline = 'middle'
  brush.shadowColor = tinted(color, 0.5)
  brush.shadowOffsetX = 1
  brush.shadowOffsetY = 1
  brush.shadowBlur = 4
  brush.fillStyle = '#FFFFFF'
  brush.fillText(count < 100 ? String(count) : '99+', 140, 112)
}
