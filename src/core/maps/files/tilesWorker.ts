import startSqlite from '@sqlite.org/sqlite-wasm'
import { transfer } from 'comlink'
import { answerCalls } from '../../tools/answerCalls.ts'
import { hearOfMaps } from './mapsChannel.ts'
import { mapsFolder } from './mapsFolder.ts'
import { type MapFiles, RegionDatabases } from './RegionDatabases.ts'

const files: MapFiles = {
  keys: async () => (await mapsFolder.list()).map(({ key }) => key),
  async open(key) {
    const folder = await mapsFolder.open()
    const handle = await folder.getFileHandle(mapsFolder.nameOf(key))
    return handle.createSyncAccessHandle({ mode: 'read-only' })
  },
  remove: (key) => mapsFolder.remove(key),
}

let opened: Promise<RegionDatabases> | undefined

/** The maps, opened at the first call. If the engine could not be loaded, on a poor network, the next call tries again. */
function databases(): Promise<RegionDatabases> {
  opened ??= open().catch((error) => {
    opened = undefined
    throw error
  })
  return opened
}

async function open(): Promise<RegionDatabases> {
  const maps = new RegionDatabases(await startSqlite(), files)
  await maps.load()
  setTimeout(() => void maps.count(), 3000)
  return maps
}

hearOfMaps((word) => {
  void opened?.then((maps) => (word === 'changed' ? maps.load() : maps.close(word.release)))
})

const api = {
  async load() {
    const isOpen = opened !== undefined
    const maps = await databases()
    if (isOpen) await maps.load()
    void maps.count()
  },
  async tile(zoom: number, column: number, row: number) {
    const data = await (await databases()).tile(zoom, column, row)
    return data && transfer(data, [data.buffer])
  },
  state: async () => (await databases()).state(),
}
export type TilesWorker = typeof api
answerCalls(api)
