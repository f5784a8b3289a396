import { prepare } from './prepare.mjs'
import { load, serve } from './serve.mjs'

prepare()
const { buildWhenStale } = await load('scripts/build.ts')
buildWhenStale()
const { serveSite } = await load('backend/serveSite.ts')
await serve(serveSite('dist'))
