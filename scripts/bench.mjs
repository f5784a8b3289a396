import { prepare } from './prepare.mjs'
import { load } from './serve.mjs'

prepare()
const { bench } = await load('scripts/bench.ts')
await bench()
