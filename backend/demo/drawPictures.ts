// Draws the pictures of the demonstration houses anew: npx tsx backend/demo/drawPictures.ts [name …]
import { readFileSync, writeFileSync } from 'node:fs'
import { chromium } from 'playwright-core'
import { findChromium } from '../../scripts/findChromium.mjs'
import type { DemoHouse, Scene } from './DemoHouse.ts'
import { demoHouses } from './demoHouses.ts'
import { Drawing, lights } from './drawing/Drawing.ts'
import { type Building, houseOutside } from './drawing/houses.ts'
import { landFromAbove, landInFront } from './drawing/lands.ts'
import { transferSlip } from './drawing/papers.ts'
import { portrait } from './drawing/portraits.ts'
import { houseInside, type Room } from './drawing/rooms.ts'
import { guests, owners } from './people.ts'

const buildings: readonly Scene[] = ['villa', 'villa with pool', 'house', 'block', 'dar', 'chalet'] satisfies Building[]
const isBuilding = (scene: Scene): scene is Building => buildings.includes(scene)

function draw({ name, around, light }: DemoHouse, scene: Scene): string {
  const drawing = new Drawing(`${name} ${scene}`, lights[light])
  if (scene === 'land') return landInFront(drawing, around)
  if (scene === 'map') return landFromAbove(drawing, around)
  if (isBuilding(scene)) return houseOutside(drawing, scene, around)
  const room: Room = scene
  return houseInside(drawing, room, around)
}

const pictures = new Map<string, string>()
for (const house of demoHouses)
  house.pictures.forEach((scene, place) => {
    pictures.set(`${house.name}-${place + 1}`, draw(house, scene))
  })
for (const [name, { face }] of Object.entries({ ...owners, ...guests }))
  pictures.set(`face-${name}`, portrait(new Drawing(name, lights.noon), face))
pictures.set('slip-1', transferSlip(new Drawing('slip 1', lights.noon), '3000 د.ج', 'وكالة الهضاب'))
pictures.set('slip-2', transferSlip(new Drawing('slip 2', lights.noon), '900 د.ج', 'توفيق عمراني'))

const font = readFileSync('node_modules/@fontsource/cairo/files/cairo-arabic-700-normal.woff2', 'base64')
const face = `@font-face { font-family: Cairo; src: url(data:font/woff2;base64,${font}) }`
const wanted = process.argv.slice(2)
const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] })
const page = await browser.newPage()
for (const [name, svg] of pictures) {
  if (wanted.length > 0 && !wanted.some((start) => name.startsWith(start))) continue
  const styled = svg.includes('<text') ? svg.replace('<defs>', `<defs><style>${face}</style>`) : svg
  const address = await page.evaluate(
    async (source) => {
      const image = new Image()
      image.src = source
      await image.decode()
      const canvas = document.createElement('canvas')
      canvas.width = image.width
      canvas.height = image.height
      canvas.getContext('2d')?.drawImage(image, 0, 0)
      return canvas.toDataURL('image/webp', 0.72)
    },
    `data:image/svg+xml;base64,${Buffer.from(styled).toString('base64')}`,
  )
  writeFileSync(new URL(`pictures/${name}.webp`, import.meta.url), Buffer.from(address.split(',')[1] ?? '', 'base64'))
}
await browser.close()
