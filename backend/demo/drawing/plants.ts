import { box, type Drawing, disc, line, mix, oval, path, times } from './Drawing.ts'

const shaded = (d: Drawing, colour: string, share: number) => mix(colour, d.light.shadow, share)

export function palm(d: Drawing, x: number, y: number, tall: number): string {
  const lean = d.between(-tall * 0.12, tall * 0.12)
  const [top, green] = [y - tall, d.pick(['#4f8a5b', '#5f9a5a', '#3f7f63'])]
  const leaves = times(9, (n) => {
    const angle = (Math.PI * (n + 0.2)) / 8.4
    const length = tall * (0.42 + d.chance() * 0.1)
    const [dx, dy] = [-Math.cos(angle) * length, -Math.sin(angle) * length * 0.62 + length * 0.34]
    const [mx, my] = [dx * 0.55, dy - length * 0.38]
    return path(
      `M0 0 Q${mx} ${my} ${dx} ${dy} Q${mx * 0.8} ${my + length * 0.24} 0 ${tall * 0.03}Z`,
      n % 2 ? green : shaded(d, green, 0.2),
    )
  })
  return [
    path(
      `M${x - tall * 0.045} ${y} Q${x + lean * 0.2} ${y - tall * 0.5} ${x + lean - tall * 0.02} ${top} H${x + lean + tall * 0.03} Q${x + lean * 0.3 + tall * 0.05} ${y - tall * 0.5} ${x + tall * 0.05} ${y}Z`,
      shaded(d, '#a97f56', 0.12),
    ),
    `<g transform="translate(${x + lean} ${top})">${leaves.join('')}</g>`,
    disc(x + lean - tall * 0.03, top + tall * 0.06, tall * 0.03, '#c9793f'),
    disc(x + lean + tall * 0.04, top + tall * 0.07, tall * 0.028, '#b9672f'),
  ].join('')
}

export function cypress(d: Drawing, x: number, y: number, tall: number): string {
  const green = shaded(d, '#477a58', d.chance() * 0.25)
  const half = tall * 0.13
  return (
    path(
      `M${x} ${y - tall} C${x + half * 1.6} ${y - tall * 0.6} ${x + half * 1.4} ${y} ${x} ${y} S${x - half * 1.6} ${y - tall * 0.6} ${x} ${y - tall}Z`,
      green,
    ) +
    path(
      `M${x} ${y - tall} C${x + half * 1.6} ${y - tall * 0.6} ${x + half * 1.4} ${y} ${x} ${y}Z`,
      d.light.shadow,
      'opacity=".18"',
    )
  )
}

export function olive(d: Drawing, x: number, y: number, size: number): string {
  const green = d.pick(['#8fa77a', '#7d9b70', '#9bb083'])
  return [
    oval(x, y, size * 1.1, size * 0.16, d.light.shadow, 'opacity=".2"'),
    path(
      `M${x - size * 0.1} ${y} L${x - size * 0.05} ${y - size} H${x + size * 0.09} L${x + size * 0.13} ${y}Z`,
      '#7a5f4b',
    ),
    disc(x - size * 0.5, y - size * 1.1, size * 0.55, shaded(d, green, 0.22)),
    disc(x + size * 0.5, y - size * 1.15, size * 0.6, shaded(d, green, 0.12)),
    disc(x, y - size * 1.5, size * 0.68, green),
  ].join('')
}

/** A round bush, in flower or not. */
export function bush(d: Drawing, x: number, y: number, size: number, flower?: string): string {
  const green = d.pick(['#5f9a62', '#4f8a63', '#78a658'])
  const puffs = [
    disc(x - size * 0.7, y - size * 0.42, size * 0.55, shaded(d, green, 0.2)),
    disc(x + size * 0.7, y - size * 0.4, size * 0.52, shaded(d, green, 0.26)),
    disc(x, y - size * 0.65, size * 0.75, green),
  ]
  const flowers = flower
    ? times(16, () =>
        disc(
          x + d.between(-size, size),
          y - d.between(size * 0.15, size * 1.2),
          size * (0.07 + d.chance() * 0.06),
          flower,
        ),
      )
    : []
  const shape = box(x - size * 1.6, y - size * 2, size * 3.2, size * 2, '#fff')
  return d.clip(shape, puffs.join('') + flowers.join(''))
}

/** Bougainvillea that hangs over an edge. */
export function bougainvillea(d: Drawing, x: number, y: number, w: number, drop: number): string {
  const pink = d.pick(['#d8487e', '#e0629a', '#c83f8f', '#f08a5a'])
  return times(Math.round(w / 5), () => {
    const at = d.chance() * w
    const fall = d.chance() * drop * (0.4 + 0.6 * Math.sin((at / w) * Math.PI))
    return disc(
      x + at,
      y + fall,
      5 + d.chance() * 6,
      d.pick([pink, pink, mix(pink, '#ffffff', 0.25), '#5f9a62', shaded(d, pink, 0.15)]),
    )
  }).join('')
}

export function cactus(d: Drawing, x: number, y: number, size: number): string {
  const green = '#6a9f74'
  const pad = (px: number, py: number, turn: number, scale: number) =>
    `<ellipse cx="${px}" cy="${py}" rx="${size * 0.26 * scale}" ry="${size * 0.4 * scale}" transform="rotate(${turn} ${px} ${py})" fill="${shaded(d, green, d.chance() * 0.25)}"/>`
  return [
    pad(x, y - size * 0.35, 0, 1),
    pad(x - size * 0.36, y - size * 0.8, -34, 0.8),
    pad(x + size * 0.3, y - size * 0.9, 26, 0.85),
    pad(x + size * 0.62, y - size * 1.3, 44, 0.6),
    disc(x + size * 0.42, y - size * 1.26, size * 0.07, '#e0623f'),
    disc(x - size * 0.55, y - size * 1.08, size * 0.07, '#e0623f'),
  ].join('')
}

/** A plant in a pot, for rooms and terraces. */
export function potted(d: Drawing, x: number, y: number, size: number): string {
  const pot = d.pick(['#c9744f', '#e8dccb', '#5a7f8c', '#d9a05b'])
  const green = d.pick(['#4f8a63', '#6a9f5c', '#3f7a66'])
  const kind = d.between(0, 2)
  const base = y - size * 0.55
  const leaves = times(kind === 0 ? 9 : 7, (n) => {
    const turn = (n - (kind === 0 ? 4 : 3)) * (kind === 0 ? 20 : 26)
    const colour = n % 2 ? green : mix(green, '#ffffff', 0.14)
    const long = size * (kind === 1 ? 1.05 : 1.35) * (1 - Math.abs(turn) / 260)
    const half = size * (kind === 1 ? 0.22 : kind === 0 ? 0.09 : 0.15)
    return path(
      `M0 0 C${half} ${-long * 0.4} ${half} ${-long * 0.8} 0 ${-long} C${-half} ${-long * 0.8} ${-half} ${-long * 0.4} 0 0Z`,
      colour,
      `transform="translate(${x} ${base}) rotate(${turn})"`,
    )
  })
  return [
    oval(x, y, size * 0.5, size * 0.08, d.light.shadow, 'opacity=".25"'),
    ...leaves,
    path(`M${x - size * 0.34} ${base} H${x + size * 0.34} L${x + size * 0.25} ${y} H${x - size * 0.25}Z`, pot),
    path(
      `M${x + size * 0.08} ${base} H${x + size * 0.34} L${x + size * 0.25} ${y} H${x + size * 0.05}Z`,
      '#000',
      'opacity=".1"',
    ),
    box(
      x - size * 0.38,
      base - size * 0.05,
      size * 0.76,
      size * 0.13,
      mix(pot, '#ffffff', 0.15),
      `rx="${size * 0.03}"`,
    ),
  ].join('')
}

export const grass = (d: Drawing, x: number, y: number, size: number): string =>
  line(
    times(5, (n) => `M${x + n * 3} ${y} q${(n - 2) * 2} ${-size * 0.6} ${(n - 2) * 4} ${-size}`).join(''),
    shaded(d, '#7da05a', 0.15),
    2.4,
  )
