import { type AppPalette, lightPalette, paletteByName } from './palettes.ts'

/** Read by the script in index.html, which colours the page before anything else is loaded. */
const firstColorKey = 'first_color'

/** Shows the whole page in the palette of that name. An unknown name gives the light one. */
export function applyPalette(name: string): void {
  const palette = paletteByName(name) ?? lightPalette
  const root = document.documentElement
  for (const [property, value] of Object.entries(paletteProperties(palette))) root.style.setProperty(property, value)
  root.toggleAttribute('data-dark', palette.isDark)
  root.style.background = palette.background
  document.querySelector('meta[name="theme-color"]')?.setAttribute('content', palette.background)
  try {
    localStorage.setItem(firstColorKey, palette.background)
  } catch {
    // Without storage the next start is white for a moment.
  }
}

/** The palette as custom properties: `cardAlt` is `--card-alt`, `overlay1` is `--overlay-1`. */
export function paletteProperties(palette: AppPalette): Record<string, string> {
  const { name: _name, label: _label, isDark, ...colors } = palette
  const slots = Object.entries(colors).map(([slot, color]) => [
    `--${slot.replace(/([A-Z]|\d+)/g, (part) => `-${part.toLowerCase()}`)}`,
    color,
  ])
  return {
    ...Object.fromEntries(slots),
    '--on-accent': isDark ? palette.background : '#FFFFFF',
    '--on-bright': isDark ? palette.background : palette.textPrimary,
    '--soft-tint': share(palette.textMuted, isDark ? 10 : 15),
    '--divider': share(palette.textMuted, isDark ? 15 : 20),
    '--card-shadow': isDark ? '0 2px 8px rgb(0 0 0 / 30%)' : '0 4px 12px rgb(0 0 0 / 8%)',
  }
}

const share = (color: string, percent: number) => `color-mix(in srgb, ${color} ${percent}%, transparent)`
