/** How a theme changes a colour that is not in its table. */
export type ColourRule = (color: string, property: string) => string

const isNonColourProperty = (name: string): boolean =>
  /opacity|width|offset|blur/.test(name) || name === 'fill-antialias' || name === 'fill-translate-anchor'

const held = (value: number, least: number, most: number) => Math.min(Math.max(Math.round(value), least), most)

interface Darkening {
  /** The share of red and green that is left. */
  readonly red: number
  /** The share of blue that is left. Some always is, since a dark map has a blue tint. */
  readonly blue: number
  readonly least: number
  readonly most: number
  readonly hsl: (hue: number, saturation: number, lightness: number) => readonly [number, number, number]
}

const whole = '(\\d+)'
const hex = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i
const functions = new RegExp(
  `(hsl|rgb)(?:\\(${whole}, *${whole}%?, *${whole}%?\\)|a\\(${whole}, *${whole}%?, *${whole}%?, *([\\d.]+)\\))`,
)

function ruleOf(theme: Darkening): ColourRule {
  const channels = (red: number, green: number, blue: number) => [
    Math.round(red * theme.red),
    Math.round(green * theme.red),
    held(blue * theme.blue, theme.least, theme.most),
  ]
  return (color, property) => {
    if (isNonColourProperty(property)) return color
    const digits = hex.exec(color)
    if (digits) {
      const [red = 0, green = 0, blue = 0] = digits.slice(1).map((pair) => Number.parseInt(pair, 16))
      return `#${channels(red, green, blue)
        .map((channel) => channel.toString(16).padStart(2, '0'))
        .join('')}`
    }
    const found = functions.exec(color)
    if (!found) return color
    const [, kind, ...parts] = found
    const alpha = parts[6]
    const [first = 0, second = 0, third = 0] = (alpha === undefined ? parts.slice(0, 3) : parts.slice(3, 6)).map(Number)
    const values =
      kind === 'rgb'
        ? channels(first, second, third)
        : theme.hsl(first, second, third).map((value, place) => (place ? `${value}%` : value))
    return alpha === undefined ? `${kind}(${values.join(', ')})` : `${kind}a(${[...values, alpha].join(', ')})`
  }
}

export const nightColour = ruleOf({
  red: 0.2,
  blue: 0.25,
  least: 10,
  most: 60,
  hsl: (hue, saturation, lightness) => [hue, saturation, held(lightness * 0.25, 8, 25)],
})

export const cyberpunkColour = ruleOf({
  red: 0.08,
  blue: 0.12,
  least: 5,
  most: 40,
  hsl: (hue, saturation, lightness) => [
    hue <= 180 ? 25 : 190,
    held(saturation * 1.2, 20, 100),
    held(lightness * 0.12, 5, 15),
  ],
})

/** True if a text in this colour could not be read on a dark map. */
export function isDarkColour(color: string): boolean {
  const long = color.replace(/^#(.)(.)(.)$/, '#$1$1$2$2$3$3')
  const digits = hex.exec(long)
  if (!digits) return false
  const [red = 0, green = 0, blue = 0] = digits.slice(1).map((pair) => Number.parseInt(pair, 16))
  return 0.299 * red + 0.587 * green + 0.114 * blue < 128
}
