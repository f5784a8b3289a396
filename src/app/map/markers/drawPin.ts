import { type Brush, circle, dots, glow, hexagonPath, hexagonPinPath, path, polygon, stem, tinted } from './shapes.ts'

/** The facts about a house that decide the colour and the badge of its pin. */
export interface PinFlags {
  readonly isBookedToday?: boolean
  readonly isVIP?: boolean
  readonly isForSale?: boolean
  readonly isExchange?: boolean
  readonly isLand?: boolean
}

export const pinColors = {
  available: '#00E676',
  booked: '#FF3B3B',
  vip: '#FFD700',
  sale: '#9C27B0',
  exchange: '#2196F3',
  land: '#795548',
}

export const pinSize = { width: 280, height: 230 }

const dark = '#0A0E1A'
const white = '#FFFFFF'

function colorOf({ isBookedToday, isVIP, isForSale, isExchange, isLand }: PinFlags): string {
  if (isBookedToday) return pinColors.booked
  if (isVIP) return pinColors.vip
  if (isLand) return pinColors.land
  if (isExchange) return pinColors.exchange
  return isForSale ? pinColors.sale : pinColors.available
}

/**
 * Draws a house in a glowing hexagon, whose tip is at the house's place. The pin of a single house has fuller badges.
 */
export function drawPin(brush: Brush, flags: PinFlags, isDetail: boolean): void {
  const color = colorOf(flags)
  const body = hexagonPinPath(140, 98, 68, 56)

  for (const ring of [3, 2, 1]) {
    glow(brush, 8 + 6 * ring, () => {
      brush.fillStyle = tinted(color, 0.06 * ring)
      brush.fill(hexagonPinPath(140, 98, 68 + 12 * ring, 56 + 6 * ring))
    })
  }
  const night = brush.createLinearGradient(140, 20, 140, 232)
  night.addColorStop(0, dark)
  night.addColorStop(1, '#141B2D')
  brush.fillStyle = night
  brush.fill(body)
  const light = brush.createRadialGradient(140, 88, 0, 140, 88, 81.6)
  light.addColorStop(0, tinted(color, 0.45))
  light.addColorStop(1, tinted(color, 0.08))
  brush.fillStyle = light
  brush.fill(body)

  glow(brush, 2, () => path(brush, body, color, 3.5))
  path(brush, body, tinted(color, 0.9), 2)
  path(brush, hexagonPath(140, 94, 47.6), tinted(color, 0.25), 1.2)
  dots(brush, { x: 140, y: 94, radius: 64, color, size: 3 })
  drawHouse(brush, color)
  stem(brush, { from: 146.96, to: 222, color, width: 2.5, size: 4 })
  drawBadge(brush, flags, isDetail)
}

function drawHouse(brush: Brush, color: string): void {
  const walls: [number, number][] = [
    [140, 60],
    [114, 86],
    [120, 86],
    [120, 110],
    [160, 110],
    [160, 86],
    [166, 86],
  ]
  brush.fillStyle = tinted(white, 0.95)
  brush.fill(polygon(walls))
  brush.fillStyle = dark
  brush.fillRect(133, 94, 14, 16)
  brush.fillRect(123, 89, 10, 10)
  brush.fillRect(147, 89, 10, 10)
  brush.fillStyle = tinted(color, 0.3)
  brush.fillRect(124, 90, 8, 8)
  brush.fillRect(148, 90, 8, 8)
}

const center = { x: 200, y: 28 }

function disc(brush: Brush, radius: number, color: string, ring: number): void {
  circle(brush, center.x, center.y, radius, color)
  const edge = new Path2D()
  edge.arc(center.x, center.y, radius, 0, 2 * Math.PI)
  path(brush, edge, white, ring)
}

const badges: readonly [flag: keyof PinFlags, draw: (brush: Brush, isDetail: boolean) => void][] = [
  ['isVIP', drawStar],
  ['isForSale', drawMoney],
  ['isExchange', drawArrows],
  ['isLand', drawTriangle],
]
const detailOrder: readonly (keyof PinFlags)[] = ['isVIP', 'isExchange', 'isLand', 'isForSale']

function drawBadge(brush: Brush, flags: PinFlags, isDetail: boolean): void {
  const order = isDetail ? detailOrder : badges.map(([flag]) => flag)
  const shown = order.find((flag) => flags[flag])
  badges.find(([flag]) => flag === shown)?.[1](brush, isDetail)
}

function drawStar(brush: Brush): void {
  disc(brush, 16, pinColors.vip, 2)
  const around = (radius: number, degrees: number): [number, number] => {
    const angle = (degrees * Math.PI) / 180
    return [center.x + radius * Math.cos(angle), center.y + radius * Math.sin(angle)]
  }
  brush.fillStyle = '#1A1A2E'
  brush.fill(polygon([0, 1, 2, 3, 4].flatMap((tip) => [around(10, 72 * tip - 90), around(4.5, 72 * tip - 54)])))
}

function drawMoney(brush: Brush): void {
  disc(brush, 14, '#7B1FA2', 1.8)
  path(brush, new Path2D('M200 20V36M195 24C195 20 205 20 205 26C205 30 195 30 195 34'), white, 2)
}

function drawArrows(brush: Brush, isDetail: boolean): void {
  disc(brush, 14, '#1565C0', 1.8)
  const heads = isDetail ? 'M203 22L206 25M203 28L206 25M197 28L194 31M197 34L194 31' : 'M203 22L206 25M197 34L194 31'
  path(brush, new Path2D(`M194 25H206M194 31H206${heads}`), white, 2)
}

function drawTriangle(brush: Brush, isDetail: boolean): void {
  disc(brush, 14, '#5D4037', 1.8)
  const shape = isDetail ? 'M200 21L208 34H192Z' : 'M200 21L207 33H193Z'
  path(brush, new Path2D(shape), white, isDetail ? 2 : 1.8)
}
