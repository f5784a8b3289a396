import { attempt } from '../../tools/attempt.ts'
import { regionCatalogue } from '../MapRegion.ts'
import { tellMapUsers } from './mapsChannel.ts'

/** A map on this device: its key is a region's id, or "supabase_" and the id of a row in the admins' list. */
export interface RegionFile {
  readonly key: string
  readonly size: number
}

const folderName = 'nuvra_maps'
const ending = '.mbtiles'
const unfinishedEnding = '.downloading'
const firstWords = 'SQLite format 3\0'
/** How many times the app tries to change a file that is still in use. */
const patience = 20
/** How many times the app tries to read the folder. */
const readings = 3
const isNamed = (error: unknown, name: string) => error instanceof Error && error.name === name
/** True if there is no file or folder of that name. */
export const isMissing = (error: unknown): boolean => isNamed(error, 'NotFoundError')

export const backendTileKey = (id: string): string => `supabase_${id}`
const isBackendTile = (key: string) => key.startsWith(backendTileKey(''))

/** Zones come first: where maps overlap, the first one that has a tile answers. */
const places = new Map(regionCatalogue.map((region, place) => [region.id, place]))
const placeOf = (key: string) => places.get(key) ?? places.size

/**
 * The folder of the downloaded maps. A file gets its final name only when it is complete, so every file with such a
 * name can be opened.
 */
export const mapsFolder = {
  async open(): Promise<FileSystemDirectoryHandle> {
    const root = await navigator.storage.getDirectory()
    return root.getDirectoryHandle(folderName, { create: true })
  },

  /** The file name of a finished map. */
  nameOf: (key: string): string => key + ending,

  /** Asks the browser not to clear the maps away when the phone gets full. */
  async keep(): Promise<void> {
    await attempt('TileService: storage may be cleared: ', () => navigator.storage.persist())
  },

  /** The finished maps, in the order in which they are searched for a tile. */
  async list(): Promise<RegionFile[]> {
    const files = await readFolder()
    return files
      .filter(({ name, size }) => name.endsWith(ending) && size > 0)
      .map(({ name, size }) => ({ key: name.slice(0, -ending.length), size }))
      .filter(({ key }) => places.has(key) || isBackendTile(key))
      .sort((a, b) => placeOf(a.key) - placeOf(b.key))
  },

  /** The file into which a map is being downloaded. */
  async unfinished(key: string): Promise<FileSystemFileHandle> {
    return (await mapsFolder.open()).getFileHandle(key + unfinishedEnding, { create: true })
  },

  /**
   * Gives a finished download its final name, in place of an older map. Checks the file first, since some hosts answer
   * with a web page when a file is missing.
   */
  async finish(key: string, stop: AbortSignal): Promise<void> {
    const file = await mapsFolder.unfinished(key)
    const start = await (await file.getFile()).slice(0, firstWords.length).text()
    if (start !== firstWords) throw new NoMap('What has come is no map')
    const folder = await mapsFolder.open()
    await whenReleased(key, () => file.move(folder, mapsFolder.nameOf(key))).catch((error) => {
      if (!isNamed(error, 'NotAllowedError')) throw error
      return copyToPlace(key, stop)
    })
  },

  /** Removes an unfinished download. */
  discard: async (key: string): Promise<void> => removeFrom(await mapsFolder.open(), key + unfinishedEnding),

  /**
   * Removes all but the finished maps, after the app was closed during a download: nothing remembers which parts of it
   * are missing. An unfinished copy has a name that the browser gave it.
   */
  async discardAll(): Promise<void> {
    const folder = await mapsFolder.open()
    const left = (await filesIn(folder)).filter(({ name }) => !name.endsWith(ending))
    for (const { name } of left) await attempt(`TileService: ${name} stays: `, () => removeFrom(folder, name))
  },

  async remove(key: string): Promise<void> {
    const folder = await mapsFolder.open()
    await whenReleased(key, () => removeFrom(folder, mapsFolder.nameOf(key)))
  },
}

/** The file is complete, but it is no map. */
class NoMap extends Error {
  override readonly name = 'NoMap'
}

/**
 * Chrome before 126 refuses to move a file. There a copy gets the final name as soon as it is complete; until then all
 * windows can read the older map.
 */
async function copyToPlace(key: string, stop: AbortSignal): Promise<void> {
  const place = await (await mapsFolder.open()).getFileHandle(mapsFolder.nameOf(key), { create: true })
  const copy = await whenReleased(key, () => place.createWritable())
  const file = await (await mapsFolder.unfinished(key)).getFile()
  await file.stream().pipeTo(copy, { signal: stop })
  // Now the windows change over to it.
  await whenReleased(key, () => mapsFolder.discard(key))
}

/**
 * Runs a step that removes or replaces a map. It fails as long as a window of the app has the file open, so all windows
 * are asked to close it. They are asked again before each try, since one that was just opening its maps may have opened
 * this one once more.
 */
async function whenReleased<T>(key: string, step: () => Promise<T>): Promise<T> {
  try {
    for (let tries = 1; ; tries++) {
      tellMapUsers({ release: key })
      try {
        return await step()
      } catch (error) {
        if (!isNamed(error, 'NoModificationAllowedError') || tries === patience) throw error
        await new Promise((resolve) => setTimeout(resolve, 100))
      }
    }
  } finally {
    // After a failure too: the map is still there, and the windows that closed it have to open it again.
    tellMapUsers('changed')
  }
}

async function removeFrom(folder: FileSystemDirectoryHandle, name: string): Promise<void> {
  await folder.removeEntry(name).catch((error) => {
    if (!isMissing(error)) throw error
  })
}

/** Tries again when the folder can't be read: phones refuse that now and then. */
async function readFolder(): ReturnType<typeof filesIn> {
  for (let tries = 1; ; tries++) {
    try {
      return await filesIn(await mapsFolder.open())
    } catch (error) {
      if (tries === readings) throw error
      await new Promise((resolve) => setTimeout(resolve, 300 * tries))
    }
  }
}

async function filesIn(folder: FileSystemDirectoryHandle): Promise<{ name: string; size: number }[]> {
  const found = []
  for await (const entry of folder.values()) {
    if (entry.kind !== 'file') continue
    // The file may be removed while the folder is read.
    const file = await entry.getFile().catch((error) => {
      if (!isMissing(error)) throw error
    })
    if (file) found.push({ name: entry.name, size: file.size })
  }
  return found
}
