import { load } from './serve.mjs'
import './prepare.mjs'

const { look } = await load('scripts/look.ts')
await look(process.argv.slice(2))
