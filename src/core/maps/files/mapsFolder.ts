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
/** How often a file that is still being read is asked for again. */
const patience = 20
const isNamed = (error: unknown, name: string) => error instanceof Error && error.name === name
/** There is no file or folder of that name. */
export const isMissing = (error: unknown): boolean => isNamed(error, 'NotFoundError')

export const backendTileKey = (id: string): string => `supabase_${id}`
const isBackendTile = (key: string) => key.startsWith(backendTileKey(''))

/** The zones come first: where maps overlap, the first one answers. */
const places = new Map(regionCatalogue.map((region, place) => [region.id, place]))
const placeOf = (key: string) => places.get(key) ?? places.size

/**
 * The folder of the downloaded maps. A file takes its final name when it is whole, so that whoever finds one may open
 * it.
 */
export const mapsFolder = {
  async open(): Promise<FileSystemDirectoryHandle> {
    const root = await navigator.storage.getDirectory()
    return root.getDirectoryHandle(folderName, { create: true })
  },

  /** Of a finished map. */
  nameOf: (key: string): string => key + ending,

  /** The finished maps in the order in which they answer. */
  async list(): Promise<RegionFile[]> {
    const files = await filesIn(await mapsFolder.open())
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

  /** Gives a download its final name, in place of an older one. Some hosts answer a missing file with a page. */
  async finish(key: string): Promise<void> {
    const file = await mapsFolder.unfinished(key)
    const start = await (await file.getFile()).slice(0, firstWords.length).text()
    if (start !== firstWords) throw new Error('What has come is no map')
    tellMapUsers({ release: key })
    await whenReleased(() => file.move(mapsFolder.nameOf(key)))
    tellMapUsers('changed')
  },

  /** Removes what has come of a download. */
  discard: async (key: string): Promise<void> => removeFrom(await mapsFolder.open(), key + unfinishedEnding),

  /** Downloads that ended with the app can't go on: nobody knows any more what is missing of them. */
  async discardAll(): Promise<void> {
    const folder = await mapsFolder.open()
    for (const { name } of await filesIn(folder)) if (name.endsWith(unfinishedEnding)) await removeFrom(folder, name)
  },

  /** Whoever reads the map is asked to let it go first. */
  async remove(key: string): Promise<void> {
    const folder = await mapsFolder.open()
    tellMapUsers({ release: key })
    await whenReleased(() => removeFrom(folder, mapsFolder.nameOf(key)))
    tellMapUsers('changed')
  },
}

/** A file that is still being read can be neither removed nor replaced: other windows take a moment to let it go. */
async function whenReleased(step: () => Promise<void>): Promise<void> {
  for (let tries = 1; ; tries++) {
    try {
      return await step()
    } catch (error) {
      if (!isNamed(error, 'NoModificationAllowedError') || tries === patience) throw error
      await new Promise((resolve) => setTimeout(resolve, 100))
    }
  }
}

async function removeFrom(folder: FileSystemDirectoryHandle, name: string): Promise<void> {
  await folder.removeEntry(name).catch((error) => {
    if (!isMissing(error)) throw error
  })
}

async function filesIn(folder: FileSystemDirectoryHandle): Promise<{ name: string; size: number }[]> {
  const found = []
  for await (const entry of folder.values()) {
    if (entry.kind === 'file') found.push({ name: entry.name, size: (await entry.getFile()).size })
  }
  return found
}
