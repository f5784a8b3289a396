import { box, type Drawing, disc, height, line, mix, oval, path, times, width } from './Drawing.ts'
import { dusk, horizon, type Landscape, landscape } from './landscapes.ts'
import { bougainvillea, bush, cactus, cypress, grass, olive, palm } from './plants.ts'

export type Building = 'villa' | 'villa with pool' | 'house' | 'block' | 'dar' | 'chalet'

const ground = 590

/** A house from the street, with its garden and the country behind it. */
export function houseOutside(d: Drawing, building: Building, place: Landscape): string {
  const flip = d.chance() < 0.5 ? `transform="translate(${width} 0) scale(-1 1)"` : ''
  const near = building === 'block' ? 1 : 1.1 + d.chance() * 0.2
  const scene = [
    yard(d, place, building),
    behind(d, place),
    { villa, 'villa with pool': villaWithPool, house, block, dar, chalet }[building](d),
    front(d, place, building),
  ]
  const camera = `transform="translate(480 ${ground + 60}) scale(${near}) translate(-480 ${-ground - 60})"`
  return d.finish(`<g ${flip}>${landscape(d, place)}<g ${camera}>${scene.join('')}</g>${dusk(d)}</g>`)
}

function yard(d: Drawing, place: Landscape, building: Building): string {
  const { light } = d
  const soil = { sea: '#9dbb74', mountains: '#8cb36f', city: '#a8b884', desert: '#e2b47a', hills: '#a5ba6d' }[place]
  const top = horizon + 62
  const lawn = path(
    `M0 ${top + 8} Q240 ${top - 18} 480 ${top} T960 ${top - 4} V${height} H0Z`,
    d.gradient([mix(soil, light.haze, 0.22), mix(soil, light.shadow, 0.14)]),
  )
  if (building !== 'block') {
    return lawn + times(30, () => grass(d, d.between(0, width), d.between(600, 716), d.between(8, 16))).join('')
  }
  const stone = mix('#d9cdbd', light.shadow, 0.08)
  return [
    lawn,
    box(0, ground + 2, width, 34, stone),
    ...times(16, (n) => box(n * 62, ground + 2, 2, 34, mix(stone, light.shadow, 0.15))),
    box(0, ground + 36, width, 8, mix(stone, light.shadow, 0.28)),
    box(0, ground + 44, width, 100, mix('#7d7f88', light.shadow, 0.15)),
    ...times(7, (n) => box(n * 150 + 20, ground + 92, 74, 7, '#f3e9d6', 'opacity=".8" rx="2"')),
  ].join('')
}

function behind(d: Drawing, place: Landscape): string {
  const sides = [d.between(30, 130), d.between(820, 920)]
  return sides
    .map((x) => {
      if (place === 'desert' || place === 'sea') return palm(d, x, ground - 10, d.between(210, 330))
      if (place === 'city')
        return d.chance() < 0.5 ? palm(d, x, ground, d.between(190, 260)) : cypress(d, x, ground, d.between(170, 230))
      return d.chance() < 0.5 ? cypress(d, x, ground - 6, d.between(200, 300)) : olive(d, x, ground, d.between(74, 104))
    })
    .join('')
}

function front(d: Drawing, place: Landscape, building: Building): string {
  if (building === 'block') return car(d, d.between(90, 620)) + lamp(d, d.pick([70, 890]))
  const flower = d.pick(['#e0629a', '#f2c14e', '#f6f1e4', '#e8744f', undefined])
  const plants = times(d.between(5, 7), (n) => {
    const [x, y] = [n * 165 + d.between(-40, 40), d.between(676, 716)]
    if (building === 'villa with pool' && x > 190 && x < 800) return ''
    if (place === 'desert') return d.chance() < 0.6 ? cactus(d, x, y, d.between(34, 56)) : grass(d, x, y, 34)
    return d.chance() < 0.75 ? bush(d, x, y, d.between(34, 62), flower) : grass(d, x, y, 40)
  })
  return plants.join('')
}

function lamp(d: Drawing, x: number): string {
  return [
    d.light.lamps ? disc(x, ground - 190, 90, d.glow('#ffe2a0'), 'opacity=".8"') : '',
    box(x - 4, ground - 180, 8, 212, '#3d4454'),
    box(x - 16, ground - 208, 32, 30, d.light.lamps ? '#ffe9b5' : '#eef3f0', 'rx="6"'),
    path(`M${x - 20} ${ground - 206} H${x + 20} L${x} ${ground - 226}Z`, '#3d4454'),
  ].join('')
}

function car(d: Drawing, x: number): string {
  const paint = d.pick(['#c8553d', '#f2e8d5', '#3f7d8c', '#e3a53f', '#7d94a8'])
  const y = ground + 86
  const glass = d.light.lamps ? '#55668a' : '#a9d3dd'
  const wheel = (at: number) => disc(x + at, y, 21, '#2f3340') + disc(x + at, y, 10, '#c9ccd2')
  return [
    oval(x + 115, y + 18, 130, 9, '#000', 'opacity=".22"'),
    path(
      `M${x} ${y} V${y - 30} Q${x + 4} ${y - 42} ${x + 40} ${y - 46} L${x + 68} ${y - 78} Q${x + 72} ${y - 82} ${x + 82} ${y - 82} H${x + 150} Q${x + 158} ${y - 82} ${x + 164} ${y - 76} L${x + 192} ${y - 44} Q${x + 226} ${y - 40} ${x + 228} ${y - 22} V${y}Z`,
      paint,
    ),
    path(`M${x + 54} ${y - 46} L${x + 76} ${y - 73} H${x + 108} V${y - 46}Z`, glass),
    path(`M${x + 116} ${y - 73} H${x + 148} L${x + 176} ${y - 46} H${x + 116}Z`, glass),
    box(x, y - 18, 228, 6, '#000', 'opacity=".14"'),
    box(x + 214, y - 34, 14, 9, '#ffe7a8', 'rx="3"'),
    wheel(50),
    wheel(180),
  ].join('')
}

// Pieces of which houses are made

interface Opening {
  frame: string
  shutters?: string
  arch?: boolean
  flowers?: boolean
}

function windowAt(
  d: Drawing,
  x: number,
  y: number,
  w: number,
  h: number,
  { frame, shutters, arch, flowers }: Opening,
): string {
  const { light } = d
  const lit = light.lamps && d.chance() < 0.7
  const glass = lit
    ? d.gradient(['#ffe9b0', '#f7b765'])
    : d.gradient([mix(light.sky[1] ?? '', '#3d6b80', 0.35), mix('#2f5a70', light.shadow, 0.2)])
  const outline = arch
    ? `M${x} ${y + h} V${y + w / 2} A${w / 2} ${w / 2} 0 0 1 ${x + w} ${y + w / 2} V${y + h}Z`
    : `M${x} ${y} H${x + w} V${y + h} H${x}Z`
  const leaf = (at: number) =>
    box(at, y, w * 0.48, h, shutters ?? '') +
    times(Math.floor(h / 9), (n) => box(at + 3, y + 5 + n * 9, w * 0.48 - 6, 2.5, '#000', 'opacity=".16"')).join('')
  return [
    path(outline, frame, `stroke="${frame}" stroke-width="8" stroke-linejoin="round"`),
    path(outline, glass),
    lit
      ? ''
      : path(
          `M${x + w * 0.12} ${y + h} L${x + w * 0.5} ${y + (arch ? w * 0.3 : 0)} H${x + w * 0.72} L${x + w * 0.34} ${y + h}Z`,
          '#fff',
          'opacity=".16"',
        ),
    box(x + w / 2 - 1.5, y + (arch ? 4 : 0), 3, h - (arch ? 4 : 0), frame),
    shutters && !arch ? leaf(x - w * 0.56) + leaf(x + w * 1.08) : '',
    box(x - 8, y + h + 2, w + 16, 6, mix(frame, light.shadow, 0.2)),
    flowers
      ? times(12, () =>
          disc(x + d.chance() * w, y + h - d.between(-4, 8), 4.5, d.pick(['#e0526f', '#f08a5a', '#5f9a62', '#5f9a62'])),
        ).join('')
      : '',
  ].join('')
}

function door(d: Drawing, x: number, w: number, h: number, colour: string, arch: boolean): string {
  const y = ground - h
  const outline = arch
    ? `M${x} ${ground} V${y + w / 2} A${w / 2} ${w / 2} 0 0 1 ${x + w} ${y + w / 2} V${ground}Z`
    : `M${x} ${y} H${x + w} V${ground} H${x}Z`
  return [
    path(outline, '#f7eede', 'stroke="#f7eede" stroke-width="12"'),
    path(outline, colour),
    box(x + w / 2 - 1, y + 10, 2, h - 10, '#000', 'opacity=".3"'),
    ...times(3, (n) => box(x + w * 0.14, y + h * 0.36 + n * h * 0.2, w * 0.28, h * 0.13, '#000', 'opacity=".13"')),
    ...times(3, (n) => box(x + w * 0.58, y + h * 0.36 + n * h * 0.2, w * 0.28, h * 0.13, '#000', 'opacity=".13"')),
    disc(x + w * 0.58, y + h * 0.62, 3.6, '#f2c96b'),
    box(x - 16, ground - 6, w + 32, 10, mix('#cbbba4', d.light.shadow, 0.1)),
  ].join('')
}

/** A wall whose far part lies in the shade. */
const wall = (d: Drawing, x: number, y: number, w: number, h: number, colour: string, dark = 0.24) =>
  box(x, y, w, h, d.gradient([mix(colour, '#ffffff', 0.18), colour])) +
  box(x + w * (1 - dark), y, w * dark, h, d.light.shadow, 'opacity=".13"')

const shadeUnder = (d: Drawing, x: number, y: number, w: number, h: number) =>
  box(x, y, w, h, d.light.shadow, 'opacity=".2"')

const onGround = (d: Drawing, x: number, w: number) =>
  oval(x + w / 2, ground + 6, w * 0.6, 16, d.light.shadow, 'opacity=".25"')

const shutterColours = ['#3f7f9c', '#4f8f7d', '#a8623f', '#5c6f94'] as const

// Houses

const villaWithPool = (d: Drawing) => villa(d) + pool(d, d.between(250, 330), d.between(340, 420))

function villa(d: Drawing): string {
  if (d.chance() < 0.4) return arcade(d)
  const white = d.pick(['#f8f1e6', '#f1e4d2', '#ffffff', '#e9dfd3'])
  const accent = d.pick(['#b9794c', '#8a5a44', '#c98f5f', '#5d6a72'])
  const [x, w, low] = [d.between(180, 230), d.between(500, 560), 152]
  const upper = { x: x + d.between(-34, 150), w: d.between(300, 350), h: d.between(126, 146) }
  const top = ground - low - upper.h
  const panes = d.between(4, 5)
  const glassX = x + w * 0.36
  const pane = (w * 0.58) / panes
  const frame = d.pick(['#3d434d', '#f7efe2', '#7a5640'])
  const slats = d.chance() < 0.6
  return [
    onGround(d, x, w),
    wall(d, x, ground - low, w, low, white, 0.12),
    box(x + 20, ground - low + 12, w * 0.28, low - 12, accent),
    ...times(11, (n) => box(x + 20 + (n * w * 0.28) / 11, ground - low + 12, 2, low - 12, '#000', 'opacity=".16"')),
    ...times(panes, (n) => windowAt(d, glassX + n * pane + 5, ground - low + 30, pane - 12, low - 44, { frame })),
    shadeUnder(d, upper.x, ground - low, upper.w, 20),
    wall(d, upper.x, top, upper.w, upper.h, mix(white, '#ffffff', 0.3), 0.16),
    slats ? times(15, (n) => box(upper.x + upper.w * 0.62 + n * 7.5, top + 16, 4, upper.h - 22, accent)).join('') : '',
    windowAt(d, upper.x + 30, top + 32, upper.w * (slats ? 0.48 : 0.34), upper.h - 60, { frame }),
    slats ? '' : windowAt(d, upper.x + upper.w * 0.58, top + 32, upper.w * 0.32, upper.h - 60, { frame }),
    box(upper.x - 16, top - 13, upper.w + 32, 15, mix(white, d.light.shadow, 0.12)),
    box(x - 12, ground - low - 11, w + 24, 13, mix(white, d.light.shadow, 0.1)),
    // A glass railing on the free part of the roof.
    box(
      upper.x > x + 60 ? x : upper.x + upper.w,
      ground - low - 44,
      Math.max(0, upper.x > x + 60 ? upper.x - x : x + w - upper.x - upper.w),
      34,
      '#bfe0e6',
      'opacity=".55"',
    ),
    door(d, x + w * 0.09, 54, 112, mix(accent, '#000000', 0.3), false),
    bougainvillea(d, x + w - 120, ground - low - 6, 126, 70),
  ].join('')
}

/** A white villa in the old style: arches below, green tiles above. */
function arcade(d: Drawing): string {
  const white = d.pick(['#fffaf0', '#f8efdf', '#f3e4cf'])
  const tiles = d.pick(['#3f8f7a', '#3f86a0', '#b5653f'])
  const [x, w, low, high] = [d.between(190, 230), d.between(500, 550), 158, 128]
  const upper = { x: x + w * 0.16, w: w * 0.68 }
  const top = ground - low - high
  const span = (w - 40) / 5
  const arches = times(5, (n) => {
    const [ax, aw] = [x + 28 + n * span, span - 16]
    const outline = `M${ax} ${ground} V${ground - 82} A${aw / 2} ${aw / 2} 0 0 1 ${ax + aw} ${ground - 82} V${ground}Z`
    const inside = d.gradient([mix(white, d.light.shadow, 0.55), mix(white, d.light.shadow, 0.35)])
    const pane = windowAt(d, ax + aw * 0.24, ground - 78, aw * 0.52, 56, { frame: white, arch: true })
    return path(outline, inside, `stroke="${tiles}" stroke-width="5"`) + (n === 2 ? '' : pane)
  })
  const roofOf = (rx: number, ry: number, rw: number) =>
    path(`M${rx - 14} ${ry + 12} L${rx + 2} ${ry - 14} H${rx + rw - 2} L${rx + rw + 14} ${ry + 12}Z`, tiles) +
    times(Math.floor(rw / 13), (n) => line(`M${rx + 4 + n * 13} ${ry - 12} v22`, mix(tiles, '#000000', 0.2), 2)).join(
      '',
    )
  return [
    onGround(d, x, w),
    wall(d, upper.x, top, upper.w, high + 10, white, 0.16),
    ...times(4, (n) =>
      windowAt(d, upper.x + upper.w * (0.09 + n * 0.225), top + 36, upper.w * 0.13, 62, {
        frame: '#fffdf8',
        arch: true,
        flowers: n % 2 === 0,
      }),
    ),
    roofOf(upper.x, top, upper.w),
    wall(d, x, ground - low, w, low, white, 0.12),
    ...times(Math.floor(w / 17), (n) =>
      box(x + 4 + n * 17, ground - low - 26, 7, 26, mix(white, d.light.shadow, 0.08)),
    ),
    box(x - 6, ground - low - 32, w + 12, 8, mix(white, '#ffffff', 0.4)),
    box(x - 6, ground - low - 2, w + 12, 8, mix(white, d.light.shadow, 0.12)),
    ...arches,
    door(d, x + 28 + 2 * span + (span - 16) / 2 - 26, 52, 92, tiles, true),
    bougainvillea(d, d.pick([x - 8, x + w - 120]), ground - low - 26, 130, 80),
  ].join('')
}

function pool(d: Drawing, x: number, w: number): string {
  const y = ground + 26
  const water = d.gradient([mix('#7fd3d6', d.light.sky[2] ?? '', 0.3), mix('#2f9fb5', d.light.shadow, 0.15)])
  return [
    path(`M${x} ${y} H${x + w} L${x + w + 46} ${y + 66} H${x - 46}Z`, '#f3e8d6'),
    path(`M${x + 10} ${y + 7} H${x + w - 10} L${x + w + 24} ${y + 55} H${x - 24}Z`, water),
    ...times(7, () =>
      box(x + d.between(0, w - 80), y + d.between(14, 46), d.between(26, 70), 3, '#fff', 'rx="2" opacity=".45"'),
    ),
  ].join('')
}

function house(d: Drawing): string {
  const colour = d.pick([
    '#f6e7cf',
    '#f0cf9a',
    '#eebd9a',
    '#fbf3e4',
    '#d5e2cf',
    '#f2c9b5',
    '#cfdfe4',
    '#e9c786',
    '#e6dccb',
  ])
  const tiles = d.pick(['#c4633f', '#b5553c', '#d07a4a'])
  const shutters = d.pick(shutterColours)
  const floors = d.between(1, 2)
  const [w, low] = [d.between(400, 500), 150]
  const x = 480 - w / 2 + d.between(-40, 40)
  const h = low * floors
  const top = ground - h
  const roof = d.between(76, 104)
  const frame = '#fbf4e6'
  const columns = [0.08, 0.41, 0.74]
  const porch = x + w * d.pick([0.08, 0.41, 0.74])
  return [
    onGround(d, x, w),
    box(x + w * 0.74, top - roof - 6, 36, 74, mix(colour, d.light.shadow, 0.1)),
    box(x + w * 0.74 - 5, top - roof - 14, 46, 12, tiles),
    wall(d, x, top, w, h, colour),
    path(
      `M${x - 34} ${top + 8} L${x + 56} ${top - roof} H${x + w - 56} L${x + w + 34} ${top + 8}Z`,
      d.gradient([mix(tiles, '#ffffff', 0.15), tiles]),
    ),
    ...times(5, (n) =>
      line(
        `M${x + 58 - (90 * (14 + n * 16)) / (roof + 8)} ${top - roof + 14 + n * 16} H${x + w - 58 + (90 * (14 + n * 16)) / (roof + 8)}`,
        mix(tiles, '#000000', 0.25),
        2.5,
        'opacity=".5"',
      ),
    ),
    shadeUnder(d, x, top + 8, w, 12),
    ...(floors === 2
      ? columns.map((share) =>
          windowAt(d, x + w * share + 22, top + 42, 50, 72, { frame, shutters, flowers: d.chance() < 0.5 }),
        )
      : []),
    ...columns.map((share) =>
      Math.abs(x + w * share - porch) > 20
        ? windowAt(d, x + w * share + 22, ground - 112, 50, 66, { frame, shutters, flowers: true })
        : '',
    ),
    floors === 2 ? box(x, ground - low - 4, w, 7, mix(colour, d.light.shadow, 0.2)) : '',
    door(d, porch + 8, 62, 116, shutters, true),
    bougainvillea(d, porch - 40, ground - 142, 150, 52),
    path(
      `M${porch + 4} ${ground + 4} H${porch + 74} L${porch + 140} ${height} H${porch - 60}Z`,
      mix('#e3d2b6', d.light.shadow, 0.08),
    ),
    ...times(4, (n) =>
      line(
        `M${porch - n * 12} ${ground + 26 + n * 26} H${porch + 84 + n * 14}`,
        mix('#e3d2b6', d.light.shadow, 0.3),
        2,
      ),
    ),
  ].join('')
}

function block(d: Drawing): string {
  const colour = d.pick(['#fbf3e6', '#f3dfc4', '#e9c9ac', '#dfe7e8', '#f4d9c9'])
  const second = d.pick(['#d98a5f', '#6f9aa8', '#c9a36b', '#8fae9a', '#b56f5a'])
  const rails = d.pick(['#3f5f78', '#5f6a70', '#3f7f74'])
  const shutters = d.pick(shutterColours)
  const [columns, floors, floor] = [d.between(3, 5), d.between(3, 5), 82]
  const cell = d.between(98, 116)
  const w = columns * cell
  const x = 480 - w / 2 + d.between(-70, 70)
  const shops = 96
  const top = ground - shops - floors * floor
  const painted = d.between(0, columns - 1)
  const homes = times(floors * columns, (n) => {
    const [column, level] = [n % columns, Math.floor(n / columns)]
    const [cx, cy] = [x + column * cell, top + level * floor]
    const balcony = column === painted || (column + level) % 2 === 0
    const opening = windowAt(d, cx + cell * 0.31, cy + 18, cell * 0.38, balcony ? 50 : 42, {
      frame: '#fbf6ec',
      shutters: balcony || cell < 104 ? undefined : shutters,
    })
    if (!balcony) return opening + (d.chance() < 0.3 ? cooler(cx + cell * 0.68, cy + 62) : '')
    return [
      opening,
      box(cx + 8, cy + 68, cell - 16, 8, mix(colour, d.light.shadow, 0.25)),
      box(cx + 8, cy + 44, cell - 16, 4, rails),
      ...times(Math.floor((cell - 16) / 8), (m) => box(cx + 9 + m * 8, cy + 46, 2.4, 23, rails)),
      d.chance() < 0.3 ? laundry(d, cx + 14, cy + 50, cell - 30) : '',
      d.chance() < 0.45
        ? bush(d, cx + d.between(22, cell - 24), cy + 48, 11, d.pick(['#e0526f', '#f2c14e', undefined]))
        : '',
    ].join('')
  })
  const awnings = times(columns, (n) => {
    const [sx, stripe] = [x + n * cell + 7, d.pick(['#c8553d', '#3f7d8c', '#e3a53f', '#5f8f6b'])]
    const w = cell - 14
    return [
      box(sx, ground - 70, w, 70, d.light.lamps ? '#ffd993' : '#46606e'),
      box(sx + w * 0.62, ground - 62, w * 0.3, 62, '#2f3b47'),
      ...times(6, (m) =>
        path(
          `M${sx + (m * w) / 6} ${ground - 84} h${w / 6} l-1 26 q${-w / 12} 9 ${-w / 6} 0Z`,
          m % 2 ? '#fdf5e8' : stripe,
        ),
      ),
    ].join('')
  })
  return [
    onGround(d, x, w),
    wall(d, x, top, w, ground - top, colour, 0.1),
    box(x + painted * cell, top, cell, floors * floor, second),
    box(x - 8, top - 12, w + 16, 14, mix(colour, d.light.shadow, 0.15)),
    dish(x + w * 0.18, top - 12),
    dish(x + w * 0.62, top - 12),
    box(x + w * 0.78, top - 44, 44, 32, mix('#8fb0bf', d.light.shadow, 0.1), 'rx="6"'),
    ...homes,
    box(x, ground - shops - 2, w, 9, mix(colour, d.light.shadow, 0.25)),
    ...awnings,
  ].join('')
}

const cooler = (x: number, y: number) => box(x, y, 24, 14, '#eef0ee', 'rx="2"') + disc(x + 8, y + 7, 4.6, '#b9c2c4')

const dish = (x: number, y: number) =>
  line(`M${x} ${y} V${y - 14}`, '#8a8f96', 3) +
  `<ellipse cx="${x}" cy="${y - 22}" rx="13" ry="9" transform="rotate(-35 ${x} ${y - 22})" fill="#f5f2ec"/>` +
  disc(x + 4, y - 26, 2.4, '#8a8f96')

const laundry = (d: Drawing, x: number, y: number, w: number) =>
  times(4, (n) =>
    box(x + (n * w) / 4, y, w / 5, d.between(15, 23), d.pick(['#f08a5a', '#fdf5e8', '#6fa8b5', '#f2c14e', '#d8487e'])),
  ).join('')

/** The domes and thick walls of the south. */
function dar(d: Drawing): string {
  const colour = d.pick(['#e6b27c', '#f0d3a8', '#dc9c6c', '#f7e6c9'])
  const blue = d.pick(['#3f86a0', '#4f9a8a', '#7a5640'])
  const w = d.between(470, 560)
  const [x, h] = [480 - w / 2 + d.between(-30, 30), d.between(150, 180)]
  const top = ground - h
  const domes = d.between(2, 4)
  const each = (w * 0.86) / domes
  const tower = d.chance() < 0.5
  const entrance = x + w * d.pick([0.22, 0.44, 0.62])
  return [
    onGround(d, x, w),
    ...times(domes, (n) => {
      const cx = x + w * 0.07 + each * (n + 0.5)
      const r = each * 0.42
      return (
        path(`M${cx - r} ${top} A${r} ${r * 0.95} 0 0 1 ${cx + r} ${top}Z`, mix(colour, '#ffffff', 0.3)) +
        path(
          `M${cx + r * 0.2} ${top - r * 0.93} A${r} ${r * 0.95} 0 0 1 ${cx + r} ${top} H${cx + r * 0.35} Q${cx + r * 0.6} ${top - r * 0.5} ${cx + r * 0.2} ${top - r * 0.93}Z`,
          d.light.shadow,
          'opacity=".14"',
        )
      )
    }),
    tower
      ? wall(d, x + w - 92, top - 120, 92, 122, colour, 0.3) +
        windowAt(d, x + w - 62, top - 92, 32, 54, { frame: '#fbf1de', arch: true })
      : '',
    wall(d, x, top, w, h, colour, 0.14),
    ...times(Math.floor(w / 34), (n) => path(`M${x + n * 34} ${top + 2} v-16 l11 -11 l11 11 v16Z`, colour)),
    ...times(9, (n) => disc(x + 40 + (n * (w - 80)) / 8, top + 26, 5, mix(colour, '#5a3a28', 0.55))),
    ...[0.08, 0.34, 0.76, 0.88]
      .map((share) => x + w * share)
      .filter((at) => Math.abs(at - entrance - 20) > 80)
      .map((at) => windowAt(d, at, top + 52, 34, 58, { frame: '#fbf1de', arch: true })),
    path(`M${entrance - 22} ${ground} V${ground - 138} H${entrance + 92} V${ground}Z`, mix(colour, '#ffffff', 0.35)),
    ...times(7, (n) => path(`M${entrance - 14 + n * 15} ${ground - 128} l7 -7 l7 7 l-7 7Z`, n % 2 ? blue : '#c8553d')),
    door(d, entrance + 4, 62, 110, blue, true),
    bougainvillea(d, x + 6, top + 4, 90, 64),
  ].join('')
}

function chalet(d: Drawing): string {
  const wood = d.pick(['#a86f45', '#8c5a3c', '#c08a58'])
  const roof = d.pick(['#5d4a4a', '#7a3f35', '#4a5a66'])
  const [w, h] = [d.between(360, 430), d.between(170, 200)]
  const x = 480 - w / 2 + d.between(-50, 50)
  const [top, stone] = [ground - h, 62]
  const peak = top - d.between(150, 180)
  const middle = x + w / 2
  return [
    onGround(d, x, w),
    box(x + w * 0.72, peak + 24, 36, 110, mix('#a59a8f', d.light.shadow, 0.1)),
    ...times(3, (n) => disc(x + w * 0.74 + 14 + n * 14, peak - 4 - n * 26, 12 + n * 5, d.light.cloud, 'opacity=".5"')),
    path(
      `M${x} ${ground} V${top} L${middle} ${peak + 12} L${x + w} ${top} V${ground}Z`,
      d.gradient([mix(wood, '#ffffff', 0.2), wood]),
    ),
    ...times(Math.floor((h + 130 - stone) / 17), (n) => {
      const y = ground - stone - n * 17
      const inset = y < top ? ((top - y) / (top - peak)) * (w / 2) : 0
      return box(x + inset, y, w - 2 * inset, 2, '#000', 'opacity=".17"')
    }),
    box(x, ground - stone, w, stone, '#a59a8f'),
    ...times(26, () =>
      box(
        x + d.between(4, w - 46),
        ground - d.between(14, stone),
        d.between(22, 40),
        13,
        mix('#b5aa9e', '#6a6460', d.chance() * 0.4),
        'rx="4"',
      ),
    ),
    path(
      `M${x - 44} ${top + 36} L${middle} ${peak - 16} L${x + w + 44} ${top + 36} L${x + w + 30} ${top + 52} L${middle} ${peak + 20} L${x - 30} ${top + 52}Z`,
      roof,
    ),
    windowAt(d, middle - 42, top - 66, 84, 74, { frame: '#f6ead6' }),
    box(middle - 92, top + 16, 184, 8, mix(wood, '#000000', 0.35)),
    ...times(16, (n) => box(middle - 90 + n * 11.7, top - 16, 4, 34, mix(wood, '#000000', 0.3))),
    box(middle - 94, top - 20, 188, 7, mix(wood, '#000000', 0.4)),
    windowAt(d, x + 30, ground - 124, 64, 56, { frame: '#f6ead6', shutters: undefined, flowers: true }),
    windowAt(d, x + w - 94, ground - 124, 64, 56, { frame: '#f6ead6', flowers: true }),
    door(d, middle - 32, 64, 116, mix(roof, '#000000', 0.1), false),
    path(
      `M${middle - 36} ${ground + 4} H${middle + 36} L${middle + 110} ${height} H${middle - 90}Z`,
      mix('#cfc2ae', d.light.shadow, 0.1),
    ),
  ].join('')
}
