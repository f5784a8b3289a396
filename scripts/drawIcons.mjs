// Draws the app's icons from assets/images/icon.svg anew: node scripts/drawIcons.mjs
import { readFileSync } from 'node:fs'
import { chromium } from 'playwright-core'
import { findChromium } from './findChromium.mjs'
import './prepare.mjs'

const icon = readFileSync('assets/images/icon.svg', 'utf8')
/** Phones cut this icon into a shape, so its colour reaches the edge and its mark is well inside. */
const maskable = icon.replace(/rx="\d+"/, '').replace('<g ', '<g transform="translate(51 51) scale(.8)" ')

const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] })
for (const [name, size, drawing] of [
  ['icon-192', 192, icon],
  ['icon-512', 512, icon],
  ['icon-maskable-512', 512, maskable],
]) {
  const page = await browser.newPage({ viewport: { width: size, height: size } })
  await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${drawing}`)
  await page.screenshot({ path: `public/${name}.png`, omitBackground: true })
}
await browser.close()
