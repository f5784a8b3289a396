import { setPriority } from 'node:os'
import { parentPort } from 'node:worker_threads'
import { MapRegion } from '../../src/core/maps/MapRegion.ts'
import { regionFile } from './regionFile.ts'
import { SampleCountry } from './SampleCountry.ts'

// Of this thread alone: whoever tries the app meanwhile shall notice nothing.
if (process.platform === 'linux') setPriority(10)

const country = new SampleCountry()

parentPort?.on('message', async (id: string) => {
  const region = MapRegion.byId(id)
  const file = region && (await regionFile(region, country))
  parentPort?.postMessage(file, file && [file.buffer])
})
