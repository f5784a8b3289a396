import startSqlite from '@sqlite.org/sqlite-wasm'
import { transfer } from 'comlink'
import { answerCalls } from '../../tools/answerCalls.ts'
import { hearOfMaps } from './mapsChannel.ts'
import { mapsFolder } from './mapsFolder.ts'
import { type MapFiles, RegionDatabases } from './RegionDatabases.ts'
import type { ReadableFile } from './readOnlyFiles.ts'

const files: MapFiles = {
  keys: async () => (await mapsFolder.list()).map(({ key }) => key),
  async open(key) {
    const folder = await mapsFolder.open()
    const handle = await folder.getFileHandle(mapsFolder.nameOf(key))
    // Firefox and Safari let only one window hold a file.
    return handle.createSyncAccessHandle({ mode: 'read-only' }).catch(async () => inParts(await handle.getFile()))
  },
  remove: (key) => mapsFolder.remove(key),
}

/** Reads a file without holding it. */
const inParts = (file: File): ReadableFile => ({
  getSize: () => file.size,
  read(buffer, { at }) {
    const part = new Uint8Array(new FileReaderSync().readAsArrayBuffer(file.slice(at, at + buffer.length)))
    buffer.set(part)
    return part.length
  },
  close() {},
})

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
