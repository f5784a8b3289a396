import { expect, test } from 'vitest'
import { paletteProperties } from './applyPalette.ts'
import { paletteByName } from './palettes.ts'

test.each([
  ['light', '#FFFFFF', '#FFFFFF', '#0000001A'],
  ['dark', '#2A2A2A', '#121212', '#FFFFFF0F'],
  ['cyberpunk', '#111128', '#050510', '#FFFFFF1A'],
])('the %s palette as custom properties', (name, card, onAccent, overlay) => {
  const palette = paletteByName(name)
  if (!palette) throw new Error(`no palette ${name}`)
  expect(paletteProperties(palette)).toMatchObject({
    '--card': card,
    '--on-accent': onAccent,
    '--overlay-1': overlay,
    '--card-alt': palette.cardAlt,
    '--text-muted': palette.textMuted,
  })
})
