import { load } from './serve.mjs'
import './prepare.mjs'

const { bench } = await load('scripts/bench.ts')
await bench()
