import { resolve } from 'node:path'

const from = process.env.INIT_CWD ?? process.cwd()
const { fail, prepare } = await import('./prepare.mjs')
const { load } = await import('./serve.mjs')

const [tiles, target] = process.argv.slice(2)
if (!tiles || !target) fail('node scripts/cutMaps.mjs <folder with the tiles of the country> <folder for the regions>')

prepare()
const { cutMaps } = await load('scripts/cutMaps.ts')
await cutMaps(resolve(from, tiles), resolve(from, target)).catch((error) => fail(error.message))
